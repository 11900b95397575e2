#pragma once

#include <QObject>
#include <functional>
#include <optional>

#include "app/conversion/ConversionRun.h"
#include "app/documents/CDocumentList.h"

class QWidget;

namespace folioport::window {

class BottomRow;
class OptionColumn;
class TAppDataModule;

/// Starts and stops runs as the window's widgets ask for them, and reports how they ended.
class RunControl : public QObject {
public:
    RunControl(CDocumentList& documents, ConversionRun& run, OptionColumn& options, BottomRow& bottom, QWidget* window);

    void SetTargetFormat(OfficeFileType target) { target_ = target; }
    void convertAll() { convert(tagConversionParams::all); }
    void ConvertCurrent(int index) { convert(index); }
    void extractImages();
    void StopConversion() { run_.StopConversion(); }

    /// A run was asked for without any document.
    std::function<void()> OnNoDocuments;
    std::function<void()> OnHelp;

private:
    void convert(int selector);
    bool CheckCanStart(const tagConversionParams& request);
    bool isIdle(ConversionRun::Kind wanted);
    void start(ConversionRun::Kind kind, const std::string& task, std::vector<ConversionRun::Item> items);
    void report(const ConversionRun::Report& report);
    void showWarning(const QString& key);

    CDocumentList& documents_;
    ConversionRun& run_;
    OptionColumn& options_;
    BottomRow& bottom_;
    QWidget* window_;
    OfficeFileType target_ = fileType::pdf;
    std::filesystem::path folder_;       // of the run's results
    std::optional<XmlFileNames> names_;  // of the run's files
};

}  // namespace folioport::window
