#include "components/epub/writing/packageFiles.h"

#include <initializer_list>
#include <utility>

#include "components/epub/ocf.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::epub {

namespace {

constexpr char declaration[] = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n";
constexpr char containerNamespace[] = "urn:oasis:names:tc:opendocument:xmlns:container";
constexpr char packageNamespace[] = "http://www.idpf.org/2007/opf";

using Attributes = std::initializer_list<std::pair<std::string_view, std::string_view>>;

/// `content` is markup.
std::string element(std::string_view name, Attributes attributes, std::string_view content = {}) {
    std::string xml = std::string("<").append(name);
    for (const auto& [attribute, value] : attributes) appendAttribute(xml, attribute, value);
    if (content.empty()) return xml += "/>";
    return xml.append(">").append(content).append("</").append(name).append(">");
}

std::string textElement(std::string_view name, std::string_view text) { return element(name, {}, EscapeXml(text)); }

std::string ncxLabel(std::string_view name, std::string_view text) {
    return element(name, {}, textElement("text", text));
}

std::string navMap(const std::vector<ManifestItem>& chapters) {
    std::string points;
    for (int count = 0; const ManifestItem& chapter : chapters) {
        const std::string number = std::to_string(++count);
        points += element("navPoint", {{"id", "part" + number}, {"playOrder", number}},
                          ncxLabel("navLabel", "Part " + number) + element("content", {{"src", chapter.href}}));
    }
    return element("navMap", {}, points);
}

std::string metadataElement(std::string_view identifier, const BookDetails& details) {
    return element("metadata", {},
                   textElement("dc:title", details.title) + textElement("dc:creator", details.author) +
                       textElement("dc:language", details.language) +
                       element("dc:identifier", {{"id", "bookid"}}, EscapeXml(identifier)));
}

std::string itemElement(const ManifestItem& item) {
    return element("item", {{"href", item.href}, {"id", item.id}, {"media-type", item.mediaType}});
}

std::string manifestElement(const std::vector<ManifestItem>& items, bool hasCover) {
    std::string lines;
    if (hasCover) {
        lines += itemElement({coverName, "cover", "image/jpeg"});
        lines += itemElement({titlePageName, "titlepage", chapterMediaType});
    }
    lines += element("opf:item", {{"id", "ncx"}, {"href", tocName}, {"media-type", "application/x-dtbncx+xml"}});
    for (const ManifestItem& item : items) lines += itemElement(item);
    return element("manifest", {}, lines);
}

std::string spineElement(const std::vector<ManifestItem>& chapters, bool hasCover) {
    std::string lines = hasCover ? element("itemref", {{"idref", "titlepage"}}) : "";
    for (const ManifestItem& chapter : chapters) lines += element("itemref", {{"idref", chapter.id}});
    return element("spine", {{"toc", "ncx"}}, lines);
}

std::string fromBookRoot(std::string_view href) { return std::string(contentFolderName).append("/").append(href); }

}  // namespace

std::string containerXml() {
    const std::string rootFile =
        element("rootfile", {{"full-path", fromBookRoot(packageName)}, {"media-type", ocf::packageMediaType}});
    return declaration + element("container", {{"xmlns", containerNamespace}, {"version", "1.0"}},
                                 element("rootfiles", {}, rootFile));
}

std::string titlePageXhtml(const Cover& cover) {
    constexpr char head[] =
        R"(<head><meta http-equiv="Content-Type" content="text/html; charset=UTF-8"/><title>Cover</title>)"
        R"(<style type="text/css" title="override_css">@page {padding: 0pt; margin:0pt})"
        R"(body { text-align: center; padding:0pt; margin: 0pt; }</style></head>)";
    const std::string size =
        "width:" + std::to_string(cover.shownWidth) + "px; height:" + std::to_string(cover.shownHeight) + "px;";
    const std::string picture = element("img", {{"style", size}, {"src", coverName}, {"alt", "Cover"}});
    return declaration + element("html", {{"xmlns", "http://www.w3.org/1999/xhtml"}, {"xml:lang", "en"}},
                                 head + element("body", {}, element("div", {}, picture)));
}

std::string tocNcx(std::string_view identifier, const BookDetails& details, const PackageContents& contents) {
    const std::string head = element("head", {},
                                     element("meta", {{"name", "dtb:uid"}, {"content", identifier}}) +
                                         element("meta", {{"name", "dtb:depth"}, {"content", "1"}}));
    return declaration + element("ncx", {{"version", "2005-1"}, {"xmlns", "http://www.daisy.org/z3986/2005/ncx/"}},
                                 head + ncxLabel("docTitle", details.title) + ncxLabel("docAuthor", details.author) +
                                     navMap(contents.chapters));
}

std::string contentOpf(std::string_view identifier, const BookDetails& details, const PackageContents& contents,
                       bool hasCover) {
    const std::string parts = metadataElement(identifier, details) + manifestElement(contents.manifest, hasCover) +
                              spineElement(contents.chapters, hasCover);
    return "<?xml version='1.0' encoding='utf-8'?>\n" +
           element("package",
                   {{"xmlns", packageNamespace},
                    {"version", "2.0"},
                    {"unique-identifier", "bookid"},
                    {"xmlns:dc", "http://purl.org/dc/elements/1.1/"},
                    {"xmlns:opf", packageNamespace},
                    {"xmlns:xsi", "http://www.w3.org/2001/XMLSchema-instance"},
                    {"xmlns:dcterms", "http://purl.org/dc/terms/"}},
                   parts);
}

std::string encryptionXml(FontEncryption encryption, const PackageContents& contents) {
    const std::string_view algorithm =
        encryption == FontEncryption::uuidKey ? "http://ns.adobe.com/pdf/enc#RC" : "http://www.idpf.org/2008/embedding";
    std::string lines;
    for (const std::string& font : contents.obfuscatedFonts) {
        lines += element("EncryptedData", {{"xmlns", "http://www.w3.org/2001/04/xmlenc#"}},
                         element("EncryptionMethod", {{"Algorithm", algorithm}}) +
                             element("CipherData", {}, element("CipherReference", {{"URI", fromBookRoot(font)}})));
    }
    return declaration + element("encryption", {{"xmlns", containerNamespace}}, lines);
}

}  // namespace folioport::epub
