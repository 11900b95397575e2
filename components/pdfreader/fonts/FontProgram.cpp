/*
 * Tells the kind of a font program by its first bytes, parses it with the reader for that kind and
 * turns it into a file that can be drawn. Streams and files both pass through fromBytes, which
 * settles the kind before the constructor runs one reader. The first call of file() opens the
 * drawable file and keeps the answer, even a null one. The later questions go to whichever reader
 * was filled.
 */
#include "components/pdfreader/fonts/FontProgram.h"

#include "components/pdfreader/streams/Stream.h"
#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/files/CFontFileTrueType.h"
#include "graphics/fonts/files/CFontFileType1.h"
#include "graphics/fonts/files/CFontFileType1C.h"
#include "graphics/fonts/files/sfnt.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t largestFontProgram = 64 << 20;

std::optional<FontProgram::Kind> kindOfProgram(std::string_view bytes) {
    using Kind = FontProgram::Kind;
    constexpr std::string_view firstBinarySegment = "\x80\x01";
    constexpr char cffMajorVersion = 1;
    if (bytes.starts_with(graphics::sfnt::cffVersion)) return Kind::openTypeCff;
    if (bytes.starts_with(graphics::sfnt::trueTypeVersion) || bytes.starts_with("true") || bytes.starts_with("ttcf")) {
        return Kind::trueType;
    }
    if (bytes.starts_with(firstBinarySegment) || trim(bytes).starts_with('%')) return Kind::type1;
    // Has to come before the CFF test, which is so loose that tables starting with 00 01 would
    // pass it.
    if (graphics::CFontFileTrueType::fromBuffer(bytes)) return Kind::trueType;     // with a version of its own
    if (bytes.substr(0, 2).find(cffMajorVersion) != bytes.npos) return Kind::cff;  // there may be a stray byte first
    return std::nullopt;
}

std::shared_ptr<const FontFile> drawableFile(std::string_view bytes, std::shared_ptr<const void> owner) {
    // The file holds a view of the bytes, so it takes along the owner that keeps them alive.
    auto file = std::make_shared<const FontFile>(FontFile{bytes, std::move(owner)});
    return graphics::Face::of(*file).isUsable() ? file : nullptr;
}

std::shared_ptr<const FontFile> drawableFile(std::string bytes) {
    const auto owner = std::make_shared<const std::string>(std::move(bytes));
    return drawableFile(*owner, owner);
}

}  // namespace

std::unique_ptr<FontProgram> FontProgram::fromStream(const PdfObject& stream) {
    const std::unique_ptr<Stream> decoded = stream.openStream();
    // Asks for one byte beyond the limit, so that a longer stream comes out too large and is
    // refused instead of passing for a whole one.
    auto program = fromBytes(decoded->readAll(largestFontProgram + 1));
    // Has to follow readAll to count a failure met while reading.
    if (program) program->isCut_ = decoded->failed();
    return program;
}

std::unique_ptr<FontProgram> FontProgram::fromFile(const std::filesystem::path& file) {
    const auto bytes = graphics::CFontFileBase::loadWholeFile(file);
    return bytes ? fromBytes(*bytes) : nullptr;
}

std::unique_ptr<FontProgram> FontProgram::fromBytes(std::string bytes) {
    const auto kind = bytes.size() <= largestFontProgram ? kindOfProgram(bytes) : std::nullopt;
    return std::unique_ptr<FontProgram>(kind ? new FontProgram(*kind, std::move(bytes)) : nullptr);
}

FontProgram::FontProgram(Kind kind, std::string bytes)
    : kind_(kind), bytes_(std::make_shared<const std::string>(std::move(bytes))) {
    if (kind == Kind::type1) {
        // The readers get the kept string, since the parameter has been moved from.
        type1_ = graphics::CFontFileType1::fromBuffer(*bytes_);
    } else if (kind == Kind::cff) {
        cff_ = graphics::CFontFileType1C::fromBuffer(*bytes_);
    } else if ((tables_ = graphics::CFontFileTrueType::fromBuffer(*bytes_)) && tables_->isOpenTypeCff()) {
        // Tables that hold CFF outlines correct the kind guessed from the first bytes, which also
        // keeps open() from trying to repair them.
        kind_ = Kind::openTypeCff;
        cidToGid_ = tables_->cffCidToGidMap();
    }
}

// Stands here because the header only declares the readers, and deleting them needs their full
// types.
FontProgram::~FontProgram() = default;

const std::shared_ptr<const FontFile>& FontProgram::file() const {
    if (!file_) file_ = open();
    return *file_;
}

std::shared_ptr<const FontFile> FontProgram::open() const {
    if (tables_ && kind_ == Kind::trueType) {
        std::string repaired = tables_->writeRepaired();
        // A repaired copy is tried only if it differs, and one that can't be drawn gives way to
        // the bytes as found.
        if (auto file = repaired != *bytes_ ? drawableFile(std::move(repaired)) : nullptr) return file;
    }
    if (auto file = drawableFile(cff_ ? cff_->bytes() : bytes(), bytes_)) return file;
    // FreeType knows Type 1 by its first line alone.
    return type1_ ? drawableFile("%!PS-AdobeFont-1.0\n" + *bytes_) : nullptr;
}

bool FontProgram::isDamaged() const {
    // Type 1 and bare CFF have no tables, so only a cut stream counts against them.
    return isCut_ || (tables_ ? !tables_->hasSoundDirectory() : kind_ == Kind::trueType);
}

const graphics::EncodingNames* FontProgram::encodingNames() const {
    return type1_ ? type1_->encodingNames() : cff_ ? cff_->encodingNames() : nullptr;
}

bool FontProgram::isCidKeyed() const { return cff_ ? cff_->isCidKeyed() : !cidToGid_.empty(); }

std::uint32_t FontProgram::glyphOfCid(std::uint32_t cid) const {
    // With a map of 100 entries CID 99 gets its entry and CID 100 glyph 0; without a map the CID
    // goes on unchanged.
    return cidToGid_.empty() ? cid : cid < cidToGid_.size() ? cidToGid_[cid] : 0;
}

}  // namespace folioport::pdfreader
