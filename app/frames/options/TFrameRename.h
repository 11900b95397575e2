#pragma once

#include <QWidget>

#include "app/documents/CDocumentList.h"

class QLabel;
class QRadioButton;

namespace folioport::window {

/// How the targets of a run are named.
class TFrameRename : public QWidget {
public:
    explicit TFrameRename(QWidget* parent = nullptr);

    /// For the example.
    void SetTargetFormat(OfficeFileType target);

    /// Sets the `outputName` of each document that takes part. No target falls on another, nor on an open document.
    /// Asks what to do with files that exist already; false when the user cancels.
    bool MakeOutputNames(CDocumentList& documents, const tagConversionParams& request);

private:
    void showExample();

    OfficeFileType target_ = fileType::pdf;
    QRadioButton *nameOfSource_, *numbered_;
    QLabel* example_;
};

}  // namespace folioport::window
