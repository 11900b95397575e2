/*
 * Reads where a link leads, from a destination or an action dictionary, into one of several kinds
 * of action. An owner's "Dest" is asked before its "A"; the action's "S" then picks the reader for
 * its kind. A reader answers nothing when a part it needs is missing, so callers never get a
 * half-filled action. File names of remote and launch actions pass through the same conversion to
 * a path with backslashes.
 */
#include "components/pdfreader/annotations/links/LinkAction.h"

namespace folioport::pdfreader {

namespace {

// Names and strings are kept as named destinations and aren't resolved here; anything else has to
// be an explicit destination array.
std::optional<LinkGoTo> readLinkPlace(const PdfObject& place) {
    if (place.isName()) return LinkGoTo{std::nullopt, std::string(place.asName())};
    if (place.isString()) return LinkGoTo{std::nullopt, std::string(place.asString())};
    if (const auto destination = LinkDestination::fromArray(place)) return LinkGoTo{destination, {}};
    return std::nullopt;
}

std::optional<LinkAction> readRemoteAction(const PdfObject& action) {
    const auto fileName = LinkAction::fileSpecPath(action.dictGet("F"));
    const auto place = readLinkPlace(action.dictGet("D"));
    if (!fileName || !place) return std::nullopt;
    return LinkAction(LinkGoToR{*fileName, *place});
}

std::optional<LinkAction> readLaunchAction(const PdfObject& action) {
    // A general "F" wins over the "Win" dictionary. Parameters are taken only from "Win", and only
    // when its file is the one used.
    const bool isGeneral = !action.dictGet("F").isNull();
    const PdfObject& owner = isGeneral ? action : action.dictGet("Win");
    const auto fileName = LinkAction::fileSpecPath(owner.dictGet("F"));
    if (!fileName) return std::nullopt;
    LinkLaunch launch{*fileName, std::nullopt};
    if (!isGeneral && owner.dictGet("P").isString()) launch.parameters = owner.dictGet("P").asString();
    return LinkAction(launch);
}

std::string joinUri(std::string_view base, std::string_view uri) {
    // A colon before any slash ends a scheme, so "mailto:x" stands by itself while "a/b:c" is
    // relative.
    const std::size_t separator = uri.find_first_of("/:");
    const bool isAbsolute = separator != uri.npos && uri[separator] == ':';
    if (base.empty() || isAbsolute) return std::string(uri);
    std::string joined(base);
    // Exactly one slash joins the parts: "base" and "/page" give "base/page". After a question
    // mark none is added, so "base?" and "page" give "base?page".
    if (!base.ends_with('/') && !base.ends_with('?')) joined += '/';
    return joined.append(uri.substr(uri.starts_with('/') ? 1 : 0));
}

std::optional<LinkAction> readUriAction(const PdfObject& uri, std::string_view base) {
    if (!uri.isString()) return std::nullopt;
    return LinkAction(LinkURI{joinUri(base, uri.asString())});
}

std::optional<LinkAction> readNamedAction(const PdfObject& name) {
    if (!name.isName()) return std::nullopt;
    return LinkAction(LinkNamed{std::string(name.asName())});
}

std::optional<LinkAction> readMovieAction(const PdfObject& action) {
    // Read raw, because the reference itself is what is kept; the title serves only when there is
    // none.
    if (const PdfObject& annotation = action.dictGetRaw("Annot"); annotation.isRef())
        return LinkAction(LinkMovie{annotation.asRef(), {}});
    if (const PdfObject& title = action.dictGet("T"); title.isString())
        return LinkAction(LinkMovie{std::nullopt, std::string(title.asString())});
    return std::nullopt;
}

bool separatesFolders(std::string_view name, std::size_t index) {
    // A slash behind a backslash belongs to a name and doesn't separate.
    return name[index] == '/' && (index == 0 || name[index - 1] != '\\');
}

/// Takes what names a drive or a server off a file specification, and answers it as a path has it.
std::string takePathRoot(std::string_view& name) {
    if (!name.starts_with('/') || name.size() < 2) return {};
    const char first = name[1];
    // A doubled slash stands for a path without a drive: "//dir/f" loses one slash and becomes
    // "\dir\f".
    if (first == '/') {
        name.remove_prefix(1);
        return {};
    }
    const bool isLetter = (first >= 'a' && first <= 'z') || (first >= 'A' && first <= 'Z');
    // A single letter between slashes is a drive: "/c/dir/f" becomes "c:\dir\f".
    if (isLetter && (name.size() == 2 || name[2] == '/')) {
        name.remove_prefix(2);
        return {first, ':'};
    }
    // A second separator makes the first part a server, so "/pc/share/f" becomes "\\pc\share\f",
    // while "/f" is just "\f".
    for (std::size_t i = 2; i < name.size(); ++i)
        if (separatesFolders(name, i)) return "\\";  // with the leading slash, the two before a server
    return {};
}

// Counts the bytes of an action's strings; explicit destinations and references add nothing. Each
// kind needs an overload here, or the visit doesn't compile.
struct ActionTextSize {
    std::size_t operator()(const LinkGoTo& action) const { return action.namedDestination.size(); }
    std::size_t operator()(const LinkGoToR& action) const { return action.fileName.size() + (*this)(action.place); }
    std::size_t operator()(const LinkLaunch& action) const {
        return action.fileName.size() + action.parameters.value_or("").size();
    }
    std::size_t operator()(const LinkURI& action) const { return action.uri.size(); }
    std::size_t operator()(const LinkNamed& action) const { return action.name.size(); }
    std::size_t operator()(const LinkMovie& action) const { return action.title.size(); }
    std::size_t operator()(const LinkUnknown& action) const { return action.type.size(); }
};

}  // namespace

std::size_t LinkAction::textSize() const { return std::visit(ActionTextSize(), details_); }

std::optional<LinkAction> LinkAction::fromDestination(const PdfObject& destination) {
    if (const auto place = readLinkPlace(destination)) return LinkAction(*place);
    return std::nullopt;
}

std::optional<LinkAction> LinkAction::fromActionDict(const PdfObject& action, std::string_view baseUri) {
    const PdfObject& type = action.dictGet("S");
    if (!action.isDict() || !type.isName()) return std::nullopt;
    if (type.isNameOf("GoTo")) return fromDestination(action.dictGet("D"));
    if (type.isNameOf("GoToR")) return readRemoteAction(action);
    if (type.isNameOf("Launch")) return readLaunchAction(action);
    if (type.isNameOf("URI")) return readUriAction(action.dictGet("URI"), baseUri);
    if (type.isNameOf("Named")) return readNamedAction(action.dictGet("N"));
    if (type.isNameOf("Movie")) return readMovieAction(action);
    // An unknown kind is kept by its name, so it can be told from an action that couldn't be read.
    return LinkAction(LinkUnknown{std::string(type.asName())});
}

std::optional<LinkAction> LinkAction::fromOwner(const PdfObject& owner, std::string_view baseUri) {
    const PdfObject& destination = owner.dictGet("Dest");
    // A "Dest" that is present but unreadable gives nothing; the action isn't tried in its place.
    return destination.isNull() ? fromActionDict(owner.dictGet("A"), baseUri) : fromDestination(destination);
}

std::optional<std::string> LinkAction::fileSpecPath(const PdfObject& specification) {
    const PdfObject& dos = specification.dictGet("DOS");
    // A plain string is the name itself; in a dictionary "DOS" comes before "F".
    const PdfObject& text = specification.isString() ? specification
                            : dos.isString()         ? dos
                                                     : specification.dictGet("F");
    if (!text.isString()) return std::nullopt;

    std::string_view name = text.asString();
    std::string path = takePathRoot(name);
    // Drops the backslash of an escaped slash and keeps the slash, while separators turn into
    // backslashes: "a\/b/c" becomes "a/b\c".
    for (std::size_t i = 0; i < name.size(); ++i)
        if (!name.substr(i).starts_with("\\/")) path += separatesFolders(name, i) ? '\\' : name[i];
    return path;
}

}  // namespace folioport::pdfreader
