#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace folioport {

/// One line of a relationships part. `type` is the last step of its address ("styles", "image"), the same for the
/// strict variant.
struct Relationship {
    std::string id;
    std::string type;
    std::string target;  // as written
    bool external = false;
};

/// An unpacked office package: finds its parts and never leaves its folder. Part names are relative to the package's
/// root ("word/document.xml").
class PackageFolder {
public:
    explicit PackageFolder(std::filesystem::path root);

    const std::filesystem::path& root() const { return root_; }

    /// The main part (target of the officeDocument relationship); nothing when the package names none or it is missing.
    std::optional<std::string> mainPart() const;

    /// The relationships of a part, of the package itself for an empty name. Empty when there are none or their part
    /// can't be read.
    std::vector<Relationship> relationships(std::string_view part) const;

    /// The part that a target means, seen from `sourcePart`: a leading "/" is the package's root. The name is looked up
    /// as written, then percent-decoded, then without regard to case and to how its accents are spelled. Nothing for an
    /// external target, one that leaves the package, or one that doesn't exist.
    std::optional<std::string> find(std::string_view sourcePart, const Relationship& relationship) const;

    std::filesystem::path fileOf(std::string_view part) const;
    static std::string relationshipsPartOf(std::string_view part);

    /// Calls `picture` once for each picture file that relationships lead to, from the package's root on.
    void forEachPicture(const std::function<void(const std::string& part)>& picture) const;

private:
    /// The files by a key that all spellings of their names share, listed when the first name isn't found as written.
    struct Spellings {
        std::once_flag isFilled;
        std::unordered_map<std::string, std::string> names;
    };

    std::optional<std::string> findAnySpelling(std::string_view part) const;

    std::filesystem::path root_;
    std::shared_ptr<Spellings> spellings_ = std::make_shared<Spellings>();
};

}  // namespace folioport
