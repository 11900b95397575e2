#pragma once

#include <QWidget>
#include <functional>
#include <string>
#include <vector>

#include "app/conversion/ConversionRun.h"
#include "app/documents/CDocumentList.h"

class QComboBox;
class QLabel;
class QPushButton;

namespace folioport::window {

/// Takes the images out of the documents, each into a folder of its own.
class TFrameExtract : public QWidget {
public:
    explicit TFrameExtract(QWidget* parent = nullptr);

    /// The window's output folder, where the folders are made unless the user picks another place.
    void SetOutputFolder(const std::filesystem::path& folder) { outputFolder_ = folder; }
    std::filesystem::path GetDestFolder() const { return usesOwnFolder_ ? ownFolder_ : outputFolder_; }

    /// The engine's task for the documents with pictures, and its items; empty when there are none.
    std::string GetExtractTaskXml(const CDocumentList& documents, std::vector<ConversionRun::Item>& items) const;

    /// Shows the state of a run on the button.
    void showRun(const ConversionRun& run);

    std::function<void()> OnExtract, OnStop;

private:
    void choose(int index);
    void translate();
    void showCaption();

    QLabel* label_;
    QComboBox* destination_;
    QPushButton* extract_;
    std::filesystem::path outputFolder_, ownFolder_;
    bool usesOwnFolder_ = false;
    bool isExtracting_ = false;
};

}  // namespace folioport::window
