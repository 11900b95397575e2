#include "components/html/tree/parseHtml.h"

#include <ctime>
#include <memory_resource>
#include <new>
#include <string>
#include <vector>

#include <gumbo.h>

#include "components/html/tree/checkNesting.h"
#include "components/html/tree/names.h"
#include "platform/memory/largeBuffers.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

double threadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec);
}

class LargeBuffers : public std::pmr::memory_resource {
    void* do_allocate(std::size_t size, std::size_t alignment) override {
        void* const buffer = std::pmr::new_delete_resource()->allocate(size, alignment);
        preferLargePages(buffer, size);
        return buffer;
    }
    void do_deallocate(void* buffer, std::size_t size, std::size_t alignment) override {
        std::pmr::new_delete_resource()->deallocate(buffer, size, alignment);
    }
    bool do_is_equal(const memory_resource& other) const noexcept override { return this == &other; }
};

/// All memory of one parse, freed as a whole: the parser's own way to free a tree recurses. Asking for memory is the
/// parser's only sign of life, so this is also where a parse is ended that takes too much of it, or too long.
class GumboArena {
public:
    GumboArena(std::size_t textSize, const std::function<void()>& checkpoint)
        : checkpoint_(checkpoint),
          left_(leastBytes + textSize * bytesPerCharacter),
          deadline_(threadSeconds() + leastSeconds + textSize * secondsPerCharacter) {}

    GumboOptions options() {
        GumboOptions options = kGumboDefaultOptions;
        options.allocator = [](void* arena, std::size_t size) { return static_cast<GumboArena*>(arena)->take(size); };
        options.deallocator = [](void*, void*) {};
        options.userdata = this;
        options.max_errors = 0;  // each keeps a copy of the open elements
        return options;
    }

private:
    // Formatting elements that are left open are made anew in every paragraph, so a short text can ask for gigabytes.
    static constexpr std::size_t leastBytes = 128 << 20;
    static constexpr std::size_t bytesPerCharacter = 200;
    // Markup can be made to nest in ways that checkNesting() doesn't see, and the parser tells nothing that could be
    // counted instead. No real page comes near this time.
    static constexpr double leastSeconds = 20;
    static constexpr double secondsPerCharacter = 5e-6;
    static constexpr unsigned takesPerLookAtClock = 4096;

    void* take(std::size_t size) {
        if (size > left_) throw Failure(errorFileFormat, "too many elements are left open");
        if (++takes_ % takesPerLookAtClock == 0) checkTime();
        left_ -= size;
        return memory_.allocate(size, alignof(void*));
    }

    void checkTime() const {
        checkpoint_();
        if (threadSeconds() > deadline_) throw Failure(errorFileFormat, "the markup takes too long to parse");
    }

    const std::function<void()>& checkpoint_;
    LargeBuffers buffers_;
    std::pmr::monotonic_buffer_resource memory_{&buffers_};
    std::size_t left_;
    double deadline_;
    unsigned takes_ = 0;
};

std::string nameOf(const GumboElement& element) {
    if (element.tag != GUMBO_TAG_UNKNOWN) return gumbo_normalized_tagname(element.tag);
    // The tag's text also holds what the parser has dropped just before it.
    std::string_view tag(element.original_tag.data, element.original_tag.length);
    while (tag.starts_with("</>")) tag.remove_prefix(3);
    const std::string_view name = tag.substr(0, tag.find_first_of(" \t\n\f\r/>"));
    // Word processors put these inside their paragraphs, and their local names would make blocks of them.
    return name.size() < 2 || isOneOf(lowerCase(name), {"<o:p", "<st1:address"}) ? "span" : std::string(name.substr(1));
}

template <class Item>
const Item& itemOf(const GumboVector& vector, unsigned index) {
    return *static_cast<const Item*>(vector.data[index]);
}

pugi::xml_node added(pugi::xml_node node) {
    if (!node) throw std::bad_alloc();
    return node;
}

pugi::xml_node appendElement(pugi::xml_node parent, const GumboElement& source) {
    pugi::xml_node element = added(parent.append_child(nameOf(source).c_str()));
    for (unsigned index = 0; index < source.attributes.length; ++index) {
        const auto& attribute = itemOf<GumboAttribute>(source.attributes, index);
        element.append_attribute(attribute.name) = withoutForeignPrefixes(attribute.value).c_str();
    }
    return element;
}

void copyTree(const GumboElement& root, pugi::xml_document& document) {
    std::vector<std::pair<const GumboElement*, pugi::xml_node>> unfilled{{&root, appendElement(document, root)}};
    while (!unfilled.empty()) {
        auto [source, element] = unfilled.back();
        unfilled.pop_back();
        for (unsigned index = 0; index < source->children.length; ++index) {
            const auto& child = itemOf<GumboNode>(source->children, index);
            if (child.type == GUMBO_NODE_ELEMENT) {
                unfilled.emplace_back(&child.v.element, appendElement(element, child.v.element));
            } else if (child.type == GUMBO_NODE_TEMPLATE) {
                appendElement(element, child.v.element);  // only scripts use what is in it
            } else if (child.type == GUMBO_NODE_COMMENT) {
                added(element.append_child(pugi::node_comment)).set_value(child.v.text.text);
            } else {
                added(element.append_child(pugi::node_pcdata))
                    .set_value(withoutForeignPrefixes(child.v.text.text).c_str());
            }
        }
    }
}

}  // namespace

std::shared_ptr<pugi::xml_document> parseHtml(std::string text, EmptyTags emptyTags,
                                              const std::function<void()>& checkpoint) {
    text = withoutForeignElements(withEndTags(text, emptyTags));
    checkNesting(text);
    GumboArena arena(text.size(), checkpoint);
    const GumboOptions options = arena.options();
    const GumboOutput* output = gumbo_parse_with_options(&options, text.data(), text.size());
    auto document = std::make_shared<pugi::xml_document>();
    copyTree(output->root->v.element, *document);
    return document;
}

}  // namespace folioport::html
