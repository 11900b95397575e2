#pragma once

#include <sstream>
#include <string>
#include <string_view>
#include <vector>

#include "components/pdfreader/document/PdfDocument.h"
#include "components/pdfreader/file/PdfParser.h"
#include "components/pdfreader/objects/PdfDict.h"
#include "components/pdfreader/objects/format.h"
#include "components/pdfreader/streams/MemoryStream.h"

// Objects and files of PDF from their text.

namespace folioport::pdfreader {

/// The first object of the text; references are read only with a table.
inline PdfObject parsed(std::string_view text, const XrefTable* xref = nullptr) {
    MemoryStream bytes(text);
    return PdfParser(bytes, xref).parseObject();
}

/// A stream object; `dictionary` is with its "<<" and ">>".
inline PdfObject streamObject(std::string_view dictionary, std::string bytes, const XrefTable* xref = nullptr) {
    return PdfObject::stream(parsed(dictionary, xref).asDict(), std::move(bytes));
}

/// A stream as it stands in a file; `entries` are those of its dictionary besides Length.
inline std::string streamText(std::string_view entries, std::string_view bytes) {
    return format("<< {0:s} /Length {1:d} >>\nstream\n{2:s}\nendstream", entries, bytes.size(), bytes);
}

/// A whole file with a table. The objects have the numbers from 1 on, and the first is the catalog.
inline std::string pdfFile(const std::vector<std::string>& objects, std::string_view trailerEntries = "") {
    std::string file = "%PDF-1.7\n";
    std::string table = format("xref\n0 {0:d}\n0000000000 65535 f \n", objects.size() + 1);
    for (std::size_t i = 0; i < objects.size(); ++i) {
        appendFormat(table, "{0:010d} 00000 n \n", file.size());
        appendFormat(file, "{0:d} 0 obj\n{1:s}\nendobj\n", i + 1, objects[i]);
    }
    return appendFormat(file, "{0:s}trailer\n<< /Size {1:d} /Root 1 0 R {2:s} >>\nstartxref\n{3:d}\n%%EOF\n", table,
                        objects.size() + 1, trailerEntries, file.size());
}

/// A file of one page, whose catalog is object 1 and whose page is object 2; `objects` have the numbers from 3 on.
inline std::string onePageFile(std::string_view pageEntries, std::vector<std::string> objects = {},
                               std::string_view catalogEntries = "") {
    objects.insert(objects.begin(),
                   {format("<< /Type /Catalog /Pages << /Count 1 /Kids [2 0 R] >> {0:s} >>", catalogEntries),
                    format("<< /Type /Page {0:s} >>", pageEntries)});
    return pdfFile(objects);
}

/// A file with so many pages; the content of each is `content` and its number, and its "Label" that number.
inline std::string fileOfPages(int count, const std::string& content = "% page ") {
    std::vector<std::string> objects{"<< /Type /Catalog /Pages 2 0 R >>", ""};
    std::string kids;
    for (int page = 1; page <= count; ++page) {
        appendFormat(kids, "{0:d} 0 R ", objects.size() + 1);
        objects.push_back(
            format("<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources << >> /Label ({0:d}) "
                   "/Contents {1:d} 0 R >>",
                   page, objects.size() + 2));
        objects.push_back(streamText("", content + std::to_string(page)));
    }
    objects[1] = format("<< /Type /Pages /Count {0:d} /Kids [{1:s}] >>", count, kids);
    return pdfFile(objects);
}

inline PdfDocument opened(std::string file, const Passwords& passwords = {}) {
    return PdfDocument(MemoryStream::owning(std::move(file)), passwords);
}

/// The object of that number.
inline const PdfObject& fetched(const PdfDocument& document, std::int32_t number) {
    return document.xrefTable().fetch({number, 0});
}

inline std::string printed(const PdfObject& object) {
    std::ostringstream text;
    object.print(text);
    return text.str();
}

/// All the decoded bytes of a stream object.
inline std::string decodedBytes(const PdfObject& stream) { return stream.openStream()->readAll(std::string::npos); }

}  // namespace folioport::pdfreader
