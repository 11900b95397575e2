#pragma once

#include <QWidget>
#include <string>

#include "interfaces/OfficeFileType.h"

namespace folioport::window {

class ChoiceFrame;
class QualityFrame;
class TFrameSecurity;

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
    QualityFrame* quality_;
    ChoiceFrame *compression_, *encoding_;
};

}  // namespace folioport::window
