/*
 * Keeps a single help window for the whole program: the first Initialize makes it, later ones only
 * change its file and type, and Show does nothing until then.
 */
#include "app/frames/dialogs/DorvHelp.h"

#include <QCoreApplication>
#include <memory>

#include "app/frames/dialogs/CHelpViewer.h"

namespace folioport::window::DorvHelp {

namespace {

std::unique_ptr<CHelpViewer> viewer;
DorvHelpType helpType = localFile;

}  // namespace

void Initialize(const std::filesystem::path& file, DorvHelpType type) {
    if (!viewer) {
        viewer = std::make_unique<CHelpViewer>();
        // Registered together with the window, so a second Initialize adds no other routine.
        qAddPostRoutine([] { viewer.reset(); });  // a window can't outlive the application
    }
    viewer->file = file;
    helpType = type;
}

void Show(const QString& topic) {
    if (viewer) viewer->ShowTopic(helpType == localFile ? QString() : topic);
}

}  // namespace folioport::window::DorvHelp
