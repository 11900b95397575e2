#include <QApplication>

#include "app/controls/applicationSkin.h"
#include "app/languages/languages.h"
#include "app/shell/TfrmMain.h"

int main(int argumentCount, char** arguments) {
    using namespace folioport;
    QApplication application(argumentCount, arguments);
    controls::useSkin(0);
    languages::setLanguage(0);
    window::TAppDataModule data;
    window::Workspace workspace;
    window::TfrmMain main(data, workspace);
    main.show();
    std::vector<std::filesystem::path> files(arguments + 1, arguments + argumentCount);
    main.AddFiles(files);
    return QApplication::exec();
}
