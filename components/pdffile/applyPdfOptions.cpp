#include "components/pdffile/applyPdfOptions.h"

#include "components/common/pdf/standardSecurity.h"
#include "platform/text/base64.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::pdffile {

namespace {

struct Right {
    const char* attribute;
    std::uint32_t bits;
};

constexpr std::uint32_t alwaysPermitted = 0xFFFFF2C0;
constexpr Right rights[] = {{"print", 0x804}, {"modify", 0x528}, {"copy", 0x10}};
constexpr std::int32_t longKeyMode = 3, longKeySize = 16;

/// It may also stand between the tags, as that of a source does. White space around it there is the layout of the XML.
std::string passwordIn(pugi::xml_node element) {
    const std::string value = element.attribute("value").value();
    return value.empty() ? std::string(trim(textOf(element))) : value;
}

bool withholds(pugi::xml_node user, const Right& right) {
    return std::string_view(user.attribute(right.attribute).value()).find('0') != std::string_view::npos;
}

/// Without the user's element no right is granted.
std::int32_t permissionsOf(pugi::xml_node user) {
    std::uint32_t permissions = alwaysPermitted;
    for (const Right& right : rights) {
        if (user && !withholds(user, right)) permissions |= right.bits;
    }
    return static_cast<std::int32_t>(permissions);
}

void protect(const NewPdf& pdf, pugi::xml_node encryption) {
    constexpr std::size_t randomPasswordBytes = 24;  // as text, the 32 that count
    const pugi::xml_node user = encryption.child("UserPassword");
    const std::string userPassword = passwordIn(user);
    std::string ownerPassword = passwordIn(encryption.child("OwnerPassword"));
    if (ownerPassword.empty()) {
        const bool limits = std::ranges::any_of(rights, [&](const Right& right) { return withholds(user, right); });
        if (userPassword.empty() && !limits) return;
        ownerPassword = encodeBase64(folioport::pdf::ciphers()->RandomBytes(randomPasswordBytes));
    }
    pdf.check(pdf->SetPDFPassword(ownerPassword, userPassword));
    pdf.check(pdf->SetPDFEncryptionMode(longKeyMode, longKeySize));
    pdf.check(pdf->SetPDFPermission(permissionsOf(user)));
}

}  // namespace

void applyPdfOptions(const NewPdf& pdf, pugi::xml_node options) {
    addOutline(pdf, options);
    protect(pdf, options.child("Encryption"));
}

void addOutline(const NewPdf& pdf, pugi::xml_node parent) {
    if (const pugi::xml_node outline = parent.child("Outline")) pdf.check(pdf->MakeOutlineFromXml(markupOf(outline)));
}

}  // namespace folioport::pdffile
