#pragma once

#include <QLabel>
#include <QScrollArea>

#include "app/frames/options/TFrameAdditional.h"
#include "app/frames/options/TFrameExtract.h"
#include "app/frames/options/TFrameRename.h"
#include "app/shell/RollUpPanel.h"

namespace folioport::window {

class TAppDataModule;

/// What becomes of the documents: the target format with its settings, the names of the files, and the extraction of
/// images. Where the panels don't all fit, one gives way to another.
class OptionColumn : public QScrollArea {
public:
    OptionColumn(const TAppDataModule& data, QWidget* parent);

    void SetTargetFormat(OfficeFileType target);

    TFrameAdditional& settings() { return *settings_; }
    TFrameRename& names() { return *names_; }
    TFrameExtract& extraction() { return *extraction_; }

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QWidget* makeFormats(const TAppDataModule& data);
    void describeFormat();
    /// Rolls others up until all fit, first those that matter least beside the one just rolled out.
    void makeRoom(const RollUpPanel* rolledOut);

    OfficeFileType target_ = fileType::unknown;
    QWidget* column_;
    QLabel* description_;
    TFrameAdditional* settings_;
    TFrameRename* names_;
    TFrameExtract* extraction_;
    RollUpPanel *settingsPanel_, *namesPanel_, *extractionPanel_;
};

}  // namespace folioport::window
