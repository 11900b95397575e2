/*
 * Gives a collection test a temporary folder on disk and a file collection that can show it. Tests
 * write files, call show() to point the collection at the folder, and read the captions back as
 * one string with spaces between them. Changes made after that reach the collection while events
 * run, so tests wait for them with becomes(), which keeps the event loop going.
 */
#pragma once

#include <QStringList>
#include <QTest>
#include <fstream>

#include <gtest/gtest.h>

#include "app/itemview/folders/UcpFileCollection.h"
#include "app/itemview/folders/UcpImageFileItem.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::itemview {

/// A folder of its own that a collection shows.
class ShownFolder {
public:
    explicit ShownFolder(const QStringList& names = {}) {
        for (const QString& name : names) write(name.toStdString());
    }

    void show() { files->SetDirectory(text(path())); }
    const std::filesystem::path& path() const { return folder_.path(); }
    static QString text(const std::filesystem::path& path) { return QString::fromStdString(path); }

    /// A name that ends in "/" makes a folder.
    void write(const std::string& name, const std::string& content = {}) const {
        if (name.ends_with('/')) {
            create_directories(path() / name);
        } else {
            // A stream creates no folders, so a folder has to be written before the files in it.
            // Empty content still leaves an empty file, and an existing file is overwritten.
            std::ofstream(path() / name) << content;
        }
    }

    QString names() const {
        QStringList names;
        for (int index = 0; index < files->GetCount(); ++index) {
            names.append(static_cast<UcpFileItem*>(files->GetItem(index))->Caption());
        }
        return names.join(' ');
    }
    QString sortedNames() const {
        // Works for captions without spaces only: "y 1" would come apart into two words.
        QStringList list = names().split(' ', Qt::SkipEmptyParts);
        list.sort();
        return list.join(' ');
    }
    UcpImageFileItem* picture(const std::string& name) const {
        return dynamic_cast<UcpImageFileItem*>(files->findFile(path() / name));
    }

    // Held by a pointer so that a test can end the collection early, even from inside one of its
    // own events.
    std::unique_ptr<UcpFileCollection> files = std::make_unique<UcpFileCollection>();

private:
    const TemporaryFolder folder_{std::filesystem::temp_directory_path()};
};

/// Lets the program live until the answer is true; false when that doesn't come.
template <class Question>
bool becomes(Question question) {
    return QTest::qWaitFor(question, 20'000);
}

}  // namespace folioport::itemview
