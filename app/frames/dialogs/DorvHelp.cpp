#include "app/frames/dialogs/DorvHelp.h"

#include "app/frames/dialogs/CHelpViewer.h"

namespace folioport::window::DorvHelp {

namespace {

CHelpViewer& viewer() {
    static CHelpViewer viewer;
    return viewer;
}

DorvHelpType helpType = localFile;

}  // namespace

void Initialize(const std::filesystem::path& file, DorvHelpType type) {
    viewer().file = file;
    helpType = type;
}

void Show(const QString& topic) { viewer().ShowTopic(helpType == localFile ? QString() : topic); }

}  // namespace folioport::window::DorvHelp
