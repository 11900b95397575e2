#pragma once

#include <QWidget>
#include <string>

#include "interfaces/OfficeFileType.h"

class QStackedLayout;

namespace folioport::window {

class EncodingFrame;
class JpegFrame;
class TFrameSecurity;
class TiffFrame;

/// The settings of the chosen target format. They last as long as the frame, whatever format is chosen meanwhile.
class TFrameAdditional : public QWidget {
public:
    explicit TFrameAdditional(QWidget* parent = nullptr);

    void SetTargetFormat(OfficeFileType target);
    /// What the format is for, in a sentence.
    QString GetFormatDescription(OfficeFileType target) const;
    /// What stands inside the task's "Options"; empty when all values are the defaults.
    std::string GetOptionsXml() const;
    /// Whether the chosen passwords can be used. Says why when they can't.
    bool CheckPasswords();

private:
    OfficeFileType target_ = fileType::unknown;
    TFrameSecurity* security_;
    JpegFrame* jpeg_;
    TiffFrame* tiff_;
    EncodingFrame* encoding_;
    QWidget* pictures_;
};

}  // namespace folioport::window
