#include "tests/components/engine/sources/SourceTest.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "tests/fakes/PageText.h"

namespace folioport::engine {

std::vector<std::string> SourceLog::take() {
    std::lock_guard lock(mutex_);
    return std::exchange(events_, {});
}

bool SourceLog::waitFor(const std::string& event) {
    std::unique_lock lock(mutex_);
    return added_.wait_for(lock, std::chrono::minutes(1),
                           [&] { return std::ranges::find(events_, event) != events_.end(); });
}

void SourceLog::add(const std::string& event) {
    atEvent();
    std::lock_guard lock(mutex_);
    events_.push_back(event);
    added_.notify_all();
}

SourceTest::SourceTest() {
    cache_->SetMaxFilesStarted(0);
    source_->SetOfficeFilesCache(cache_);
}

Ref<IKwOfficeFile> SourceTest::add(const std::string& lines, const std::string& extension) {
    const std::int32_t id = cache_->GetCount();
    const auto document = create<IKwOfficeFile>("CKwOfficeFile");
    document->SetTempDirectory(path("temporary"));
    const std::string firstLine = extension == ".pdf" ? "%PDF-1.4\n" : "";
    EXPECT_EQ(document->OpenFile(write(std::to_string(id) + extension, firstLine + lines), {}), S_OK);
    cache_->AddFile(id, document);
    return document;
}

Ref<IKwOfficeFile> SourceTest::addParsed(const std::string& lines) {
    const auto document = add(lines);
    parse(*document);
    return document;
}

void SourceTest::parse(IKwOfficeFile& document) {
    document.StartParse();
    while (document.Status() == IKwOfficeFile::parsing) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    document.StopParse();  // waits for its last event
}

std::string SourceTest::textOn(IKwXMLOfficeSource& source, std::int32_t page) {
    Ref<IKwOfficePages> metafile;
    EXPECT_EQ(source.ReadMetafile(page, metafile), S_OK);
    const auto target = make<PageText>();
    if (metafile) {
        EXPECT_EQ(metafile->DrawPage(0, *target, {}), S_OK);
    }
    return target->text();
}

std::int32_t SourceTest::lastErrorId() const {
    AddParam id;
    source_->GetAddParam("LastErrorId", id);
    return std::get<std::int32_t>(id);
}

}  // namespace folioport::engine
