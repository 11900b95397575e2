/*
 * Asks the user whether to go on with a document that withholds rights. The permission bits are
 * compared with a table of rights, and those missing are listed in a dialog.
 */
#include "app/frames/dialogs/AcceptPermissions.h"

#include "app/frames/dialogs/TFormMessageDlg.h"
#include "app/frames/dialogs/TextView.h"
#include "app/languages/languages.h"
#include "app/util/shellFolders.h"
#include "interfaces/IPDFReader.h"

namespace folioport::window {

bool AcceptPermissions(QWidget* parent, const std::filesystem::path& file, int permissions) {
    // Pairs the bit of each right with the key of its text. A right that isn't in this table is
    // never mentioned to the user.
    constexpr std::pair<int, const char*> rights[] = {
        {IPDFReader::mayPrint, "rightPrint"},
        {IPDFReader::mayChange, "rightModify"},
        {IPDFReader::mayCopy, "rightCopy"},
    };
    std::vector<TextView::Line> withheld;
    for (const auto& [right, text] : rights) {
        if (!(permissions & right)) withheld.push_back({"minus", QPalette::PlaceholderText, languages::text(text), {}});
    }
    // With nothing withheld there is no dialog, and the answer is yes.
    if (withheld.empty()) return true;
    TFormMessageDlg dialog(parent, languages::text("askRights", DorvUTILS::DisplayNameABS(file)),
                           MessageType::information);
    dialog.setObjectName("frmPermissions");
    auto* list = new TextView(&dialog);
    list->setObjectName("lstRights");
    list->showLines(withheld);
    dialog.setContent(list);
    dialog.addButtons(mbOK | mbCancel);
    // Closing the dialog in any way but OK counts as a refusal.
    return dialog.exec() == mrOK;
}

}  // namespace folioport::window
