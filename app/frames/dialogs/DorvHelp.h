#pragma once

#include <QString>
#include <filesystem>

/// The program's help, for everything that has a link to it.
namespace folioport::window::DorvHelp {

enum DorvHelpType {
    localFile = 0,  // opens at its start page, whatever topic is asked for
    topics = 1,
    onlineTopics = 2,  // who shows a topic has seen that the site answers
};

void Initialize(const std::filesystem::path& file, DorvHelpType type);
void Show(const QString& topic = {});

}  // namespace folioport::window::DorvHelp
