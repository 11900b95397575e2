#pragma once

// Stands for the frames and dialogs until they are there.

#include <QFileDialog>
#include <QInputDialog>
#include <QLabel>
#include <QMessageBox>
#include <optional>

#include "app/conversion/ConversionRun.h"
#include "app/documents/CDocumentList.h"

namespace folioport::window {

class TFrameAdditional : public QWidget {
public:
    using QWidget::QWidget;
    void SetTargetFormat(OfficeFileType) {}
    QString GetFormatDescription(OfficeFileType) const { return "What the format is for."; }
    std::string GetOptionsXml() const { return {}; }
    bool CheckPasswords() { return true; }
};
class TFrameRename : public QWidget {
public:
    using QWidget::QWidget;
    bool MakeOutputNames(CDocumentList& list, const tagConversionParams& request) {
        for (const Document& document : list.takingPart(request))
            document->outputName = document->path.stem().string() + ".pdf";
        return true;
    }
};
class TFrameExtract : public QWidget {
public:
    using QWidget::QWidget;
    std::string GetExtractTaskXml(const CDocumentList&, std::vector<ConversionRun::Item>&) { return {}; }
    std::filesystem::path GetDestFolder() const { return {}; }
};

inline std::optional<std::string> AskPassword(QWidget* parent, const std::filesystem::path&, bool) {
    bool isOk = false;
    const QString text = QInputDialog::getText(parent, {}, {}, QLineEdit::Password, {}, &isOk);
    return isOk ? std::optional(text.toStdString()) : std::nullopt;
}
inline bool AcceptPermissions(QWidget*, const std::filesystem::path&, int) { return true; }

}  // namespace folioport::window
