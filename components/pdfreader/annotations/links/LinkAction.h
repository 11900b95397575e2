#pragma once

#include <optional>
#include <string>
#include <variant>

#include "components/pdfreader/annotations/links/LinkDestination.h"

namespace folioport::pdfreader {

/// To a place in this document: a destination, or else the name of one.
struct LinkGoTo {
    std::optional<LinkDestination> destination;
    std::string namedDestination;
};

/// To a place in another file.
struct LinkGoToR {
    std::string fileName;
    LinkGoTo place;
};

struct LinkLaunch {
    std::string fileName;
    std::optional<std::string> parameters;
};

struct LinkURI {
    std::string uri;
};

struct LinkNamed {
    std::string name;
};

/// Plays the movie of an annotation, which is given by reference or else by title.
struct LinkMovie {
    std::optional<PdfRef> annotation;
    std::string title;
};

struct LinkUnknown {
    std::string type;
};

/// What a link or an outline item asks a viewer to do. It is a description: nothing here follows it.
class LinkAction {
public:
    enum class Kind { goTo, goToR, launch, uri, named, movie, unknown };
    /// In the order of the kinds.
    using Details = std::variant<LinkGoTo, LinkGoToR, LinkLaunch, LinkURI, LinkNamed, LinkMovie, LinkUnknown>;

    explicit LinkAction(Details details) : details_(std::move(details)) {}

    /// These answer nothing for an action that isn't valid.
    static std::optional<LinkAction> fromDestination(const PdfObject& destination);
    static std::optional<LinkAction> fromActionDict(const PdfObject& action, std::string_view baseUri = {});
    /// From "Dest" of a link or an outline item, or else from its "A".
    static std::optional<LinkAction> fromOwner(const PdfObject& owner, std::string_view baseUri = {});

    /// A file specification as a path with a drive letter and backslashes.
    static std::optional<std::string> fileSpecPath(const PdfObject& specification);

    Kind kind() const { return static_cast<Kind>(details_.index()); }
    /// The length of its texts. Many actions can name one long text of the file, so lists must count them.
    std::size_t textSize() const;
    /// Null for another kind.
    template <class Action>
    const Action* as() const {
        return std::get_if<Action>(&details_);
    }

private:
    Details details_;
};

}  // namespace folioport::pdfreader
