#pragma once

#include "app/controls/SkinColors.h"
#include "app/frames/dialogs/DorvHelp.h"
#include "app/util/DorvRegistry.h"

/// All that the program keeps in its settings.
namespace folioport::window::settings {

using Text = Setting<const char*>;

inline constexpr Setting<int> language{"CurLang"};  // its place among the languages, from 1 on; 0 is the desktop's
inline constexpr Setting<int> skin{"CurSkin", controls::SkinColors::usual};
inline constexpr Text addFolder{"AddFolder"};                   // where documents were last added from
inline constexpr Text outputFolder{"OutputPath"};               // where the results of runs go
inline constexpr Setting<bool> closedEmpty{"ShowWelcomePage"};  // written for other programs

// Nothing in the program writes these. An administrator may, for all users of a machine.
inline constexpr Text helpPage{"HelpPath"};  // in place of the page beside the program
inline constexpr Setting<int> helpType{"HelpType", DorvHelp::localFile};
inline constexpr Text printFile{"PrintToFile"};  // takes what is printed, in place of a printer
inline constexpr Text site{"Site"};              // the name of the makers' site; without it nobody is contacted
inline constexpr Text homePage{"HomePage"};
inline constexpr Text supportPage{"SupportPage"};
inline constexpr Text supportEmail{"SupportEmail"};

}  // namespace folioport::window::settings
