#include "document/docxreader/text/Blocks.h"

#include <cstring>

#include "platform/xml/XmlWalk.h"

namespace folioport::document {

bool Blocks::next() {
    if (isInTree_) ++*tree_;
    isInTree_ |= !walk_;
    if (!isInTree_ || !**tree_) return walk_ && nextInFile();
    name_ = xmlName(**tree_);
    return true;
}

pugi::xml_node Blocks::tag() const { return isInTree_ ? **tree_ : walk_->tag(); }

pugi::xml_node Blocks::take() const { return isInTree_ ? **tree_ : walk_->take(); }

bool Blocks::mayHave(std::string_view name) const {
    return isInTree_ || memmem(walk_->markup().data(), walk_->markup().size(), name.data(), name.size());
}

Blocks Blocks::content() const {
    if (isInTree_) return Blocks(**tree_);
    walk_->open();
    return Blocks(*walk_);
}

bool Blocks::nextInFile() {
    isInTree_ = false;
    for (;;) {
        if (walk_->next()) {
            if (settle()) return true;
        } else if (isControl_.empty()) {
            return false;
        } else {
            while (isControl_.back() && walk_->next()) {
            }
            isControl_.pop_back();
        }
    }
}

// False where the walk has to go on, into a wrapper or behind it.
bool Blocks::settle() {
    name_ = textHash(walk_->name());
    switch (wrapperOf(name_)) {
        case Wrapper::none: return true;
        case Wrapper::open:
            walk_->open();
            isControl_.push_back(false);
            return false;
        case Wrapper::control:
            if (enterControl()) isControl_.push_back(true);
            return false;
        case Wrapper::alternatives:
            tree_ = contentOf(walk_->take().parent()).begin();
            isInTree_ = bool(**tree_);
            name_ = xmlName(**tree_);
            return isInTree_;
        case Wrapper::deleted: return false;
    }
    return false;
}

bool Blocks::enterControl() {
    walk_->open();
    while (walk_->next()) {
        if (walk_->name() != "w:sdtContent") continue;
        walk_->open();
        return true;
    }
    return false;
}

}  // namespace folioport::document
