/*
 * Holds the option frames of four formats and shows the one that fits the target. SetTargetFormat
 * sets target_ together with what is visible, and GetOptionsXml and CheckPasswords then ask only
 * the frame of that format. For JPEG, TIFF and text, a setting left at its default gives an empty
 * string instead of XML.
 */
#include "app/frames/options/TFrameAdditional.h"

#include <QVBoxLayout>

#include "app/conversion/formats.h"
#include "app/frames/options/ChoiceFrame.h"
#include "app/frames/options/QualityFrame.h"
#include "app/frames/options/TFrameSecurity.h"
#include "app/languages/languages.h"

namespace folioport::window {

// The first choice in each list is the default, for which value() gives null: lzw and 65001 are
// never written.
TFrameAdditional::TFrameAdditional(QWidget* parent)
    : QWidget(parent),
      security_(new TFrameSecurity(this)),
      quality_(new QualityFrame(this)),
      compression_(new ChoiceFrame(
          "cmbCompression", "optCompression",
          {{"optCompressionLzw", "lzw"}, {"optCompressionNone", "none"}, {"optCompressionFax", "fax"}}, this)),
      encoding_(new ChoiceFrame("cmbEncoding", "optEncoding",
                                {{"UTF-8", "65001"},
                                 {"UTF-16", "1200"},
                                 {"optEncoding1250", "1250"},
                                 {"optEncoding1251", "1251"},
                                 {"optEncoding1252", "1252"},
                                 {"optEncoding932", "932"}},
                                this)) {
    setObjectName("FrameAdditional");
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(8, 8, 8, 8);
    layout->setSpacing(8);
    for (QWidget* frame : std::initializer_list<QWidget*>{security_, quality_, compression_, encoding_})
        layout->addWidget(frame);
    // Hides all four frames until a format is set, and gives target_ its first value.
    SetTargetFormat(fileType::unknown);
}

// Hidden frames keep their settings, so going from JPEG to PDF and back doesn't lose the quality.
void TFrameAdditional::SetTargetFormat(OfficeFileType target) {
    target_ = target;
    security_->setVisible(target == fileType::pdf);
    quality_->setVisible(target == fileType::jpeg);
    compression_->setVisible(target == fileType::tiff);
    encoding_->setVisible(target == fileType::txt);
}

// Empty for a format that findTarget doesn't find.
QString TFrameAdditional::GetFormatDescription(OfficeFileType target) const {
    const TargetFormat* format = findTarget(target);
    return format ? languages::text(QString("desc") + format->label()) : QString();
}

std::string TFrameAdditional::GetOptionsXml() const {
    switch (target_) {
        case fileType::pdf: return security_->GetOptionsXml();
        case fileType::jpeg:
            // A quality of 90 writes nothing, one of 75 a JPEGOptions element with 75.
            if (quality_->quality() == QualityFrame::usualQuality) return {};
            return "<JPEGOptions quality=\"" + std::to_string(quality_->quality()) + "\"/>";
        case fileType::tiff:
            // Null has to be caught first, as it can't be added to a string. The value goes in
            // unescaped, so the choices in the constructor must hold no characters special to XML.
            if (!compression_->value()) return {};
            return std::string("<TIFFOptions compression=\"") + compression_->value() + "\"/>";
        case fileType::txt:
            if (!encoding_->value()) return {};
            return std::string("<TXTOptions><Encoding>") + encoding_->value() + "</Encoding></TXTOptions>";
        default: return {};
    }
}

// Passwords typed for PDF don't hold up another format, since security_ isn't even asked then.
bool TFrameAdditional::CheckPasswords() { return target_ != fileType::pdf || security_->CheckPasswords(); }

}  // namespace folioport::window
