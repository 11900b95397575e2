#include "app/shell/RunControl.h"

#include <QMessageBox>

#include "app/languages/languages.h"
#include "app/shell/BottomRow.h"
#include "app/shell/OptionColumn.h"

namespace folioport::window {

RunControl::RunControl(CDocumentList& documents, ConversionRun& run, OptionColumn& options, BottomRow& bottom,
                       QWidget* window)
    : documents_(documents), run_(run), options_(options), bottom_(bottom), window_(window) {
    run_.OnChange = [this] { bottom_.showRun(run_); };
    run_.OnFinish = [this](const ConversionRun::Report& told) { report(told); };
}

bool RunControl::isIdle(ConversionRun::Kind wanted) {
    if (run_.state() == ConversionRun::idle) return true;
    const bool isExtracting = run_.kind() == ConversionRun::extraction;
    const QString key = wanted == ConversionRun::conversion ? "errStartConvert" : "errStartExtract";
    showWarning(key + (isExtracting == (wanted == ConversionRun::conversion) ? "1" : "2"));
    return false;
}

bool RunControl::CheckCanStart(const tagConversionParams& request) {
    if (!isIdle(ConversionRun::conversion)) return false;
    if (documents_.count() == 0) {
        if (OnNoDocuments) OnNoDocuments();
        return false;
    }
    const std::size_t ready = documents_.takingPart(request).size();
    const std::size_t all = request.selector == tagConversionParams::all ? documents_.count() : 1;
    if (ready == 0) {
        showWarning("warnAllFiles");
        return false;
    }
    if (ready < all && QMessageBox::question(window_, {}, languages::text("warnSomeFiles"),
                                             QMessageBox::Ok | QMessageBox::Cancel) != QMessageBox::Ok)
        return false;
    return request.target != fileType::pdf || options_.settings().CheckPasswords();
}

void RunControl::convert(int selector) {
    tagConversionParams request{.folder = bottom_.outputFolder(), .target = target_, .selector = selector};
    if (!CheckCanStart(request)) return;
    std::error_code error;
    if (!request.folder.empty()) std::filesystem::create_directories(request.folder, error);
    if (request.folder.empty() || !std::filesystem::is_directory(request.folder, error))
        return showWarning("errFileConvert1");
    if (!options_.names().MakeOutputNames(documents_, request)) return;
    request.options = options_.settings().GetOptionsXml();
    std::vector<ConversionRun::Item> items;
    for (const Document& document : documents_.takingPart(request))
        items.push_back({document, request.folder / document->outputName});
    names_.emplace();
    folder_ = request.folder;
    start(ConversionRun::conversion, documents_.BuildTaskXml(request, *names_), std::move(items));
}

void RunControl::extractImages() {
    if (!isIdle(ConversionRun::extraction)) return;
    if (documents_.count() == 0) {
        if (OnNoDocuments) OnNoDocuments();
        return;
    }
    if (documents_.withPictures().empty()) return showWarning("warnExtractNoFiles");
    std::vector<ConversionRun::Item> items;
    options_.extraction().SetOutputFolder(bottom_.outputFolder());
    const std::string task = options_.extraction().GetExtractTaskXml(documents_, names_.emplace(), items);
    folder_ = options_.extraction().GetDestFolder();
    if (!task.empty()) start(ConversionRun::extraction, task, std::move(items));
}

void RunControl::start(ConversionRun::Kind kind, const std::string& task, std::vector<ConversionRun::Item> items) {
    const QString reason = run_.start(kind, task, std::move(items));
    if (!reason.isEmpty()) QMessageBox::critical(window_, {}, languages::text("errStart", reason));
}

void RunControl::report(const ConversionRun::Report& report) {
    QMessageBox::information(window_, {}, languages::text(report.failures() ? "sConvertFailed2" : "sConvertFinish"));
    names_.reset();
}

void RunControl::showWarning(const QString& key) { QMessageBox::warning(window_, {}, languages::text(key)); }

}  // namespace folioport::window
