/*
 * Keeps the marks of a document and prepares names and reasons for display. Changes of the marks
 * go through setMarks, which calls OnChange when the bits really differ.
 */
#include "app/documents/TDocumentInfo.h"

namespace folioport::window {

namespace {

QString shownName(const std::filesystem::path& path) {
    QString name = QString::fromUtf8(path.string());
    for (QChar& character : name) {
        // A file name may contain a line break, which would otherwise split the text it is shown
        // in.
        if (character.category() == QChar::Other_Control) character = QChar::ReplacementCharacter;
    }
    return name;
}

}  // namespace

FileStamp FileStamp::of(const std::filesystem::path& file) {
    std::error_code error;
    const auto time = std::filesystem::last_write_time(file, error);
    // The size is asked for only when the time could be read. If either fails, the stamp is the
    // empty one, the same as for a missing file.
    const std::uintmax_t size = error ? 0 : std::filesystem::file_size(file, error);
    return error ? FileStamp() : FileStamp{time, size};
}

void TDocumentInfo::setMarks(unsigned marks) {
    // The new marks are stored before OnChange runs, so the listener already sees them.
    if (std::exchange(state_, marks) != marks && OnChange) OnChange();
}

void TDocumentInfo::fail(DocumentState kind, HRESULT code, QString why) {
    include(dsError | kind);
    error = code;
    reason = std::move(why);
}

void TDocumentInfo::forgetConvertError() {
    exclude(dsConvertError);
    // A document that couldn't be opened keeps dsError, which must stand as long as one of the two
    // kinds does.
    if (!has(dsOpenError)) exclude(dsError);
}

QString TDocumentInfo::GetShortFileName() const { return shownName(path.filename()); }
QString TDocumentInfo::GetFilePath() const { return shownName(path.parent_path()); }

QString reasonFor(const std::filesystem::path& file, const std::string& told) {
    const std::string name = file.string() + ": ";
    return QString::fromStdString(told.starts_with(name) ? told.substr(name.size()) : told);
}

}  // namespace folioport::window
