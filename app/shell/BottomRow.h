#pragma once

#include <QLabel>
#include <QLineEdit>
#include <QProgressBar>
#include <QPushButton>
#include <filesystem>

#include "app/conversion/ConversionRun.h"
#include "app/shell/FrameTimer.h"

class QToolButton;

namespace folioport::window {

/// Where the results go, and the button that makes them.
class BottomRow : public QWidget {
public:
    explicit BottomRow(QWidget* parent);

    /// Absolute; empty when the user has emptied the field.
    std::filesystem::path outputFolder() const;
    void setOutputFolder(const std::filesystem::path& folder);

    /// Shows the state of a run on button and bar.
    void showRun(const ConversionRun& run);

    std::function<void()> OnConvert, OnStop;

private:
    class ConvertButton;

    void chooseFolder();
    void translate();

    QLabel* label_;
    QLineEdit* path_;
    QToolButton* choose_;
    QProgressBar* progress_;
    ConvertButton* convert_;
    std::filesystem::path folder_;  // whose name may not be text
    ConversionRun::State state_ = ConversionRun::idle;
    ConversionRun::Kind kind_ = ConversionRun::conversion;
    int percent_ = 0;
    FrameTimer frame_{[this] { progress_->setValue(percent_); }};
};

}  // namespace folioport::window
