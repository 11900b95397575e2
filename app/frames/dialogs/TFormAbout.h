#pragma once

#include <QDialog>
#include <filesystem>

class QTabWidget;

namespace folioport::window {

/// The name and version of the program, and the pages of the documents that tell of it.
class TFormAbout : public QDialog {
public:
    explicit TFormAbout(QWidget* parent);

    /// What doesn't exist is left out.
    void SetDocuments(const std::filesystem::path& about, const std::filesystem::path& license);

private:
    QTabWidget* pages_;
};

}  // namespace folioport::window
