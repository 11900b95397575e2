#pragma once

#include "app/frames/dialogs/AcceptPermissions.h"
#include "app/frames/dialogs/AskPassword.h"
#include "app/frames/options/TFrameAdditional.h"
#include "app/frames/options/TFrameExtract.h"
#include "app/frames/options/TFrameRename.h"
