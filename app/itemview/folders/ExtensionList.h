#pragma once

#include <QStringList>
#include <filesystem>

namespace folioport::itemview {

/// Patterns of file names such as "*.png; *.jpg", also as the first filter of a file dialog: "Pictures|*.png|All|*.*".
class ExtensionList {
public:
    ExtensionList() = default;
    explicit ExtensionList(const QString& patterns);

    /// Whether the name has one of the extensions, in any case. Every name matches when the list is empty or begins
    /// with "*.*"; else one without an extension doesn't.
    bool matches(const std::filesystem::path& file) const;

    QString toString() const;

private:
    QStringList extensions_;  // without their dots
};

}  // namespace folioport::itemview
