#pragma once

#include "app/conversion/ConversionRun.h"

class QWidget;

namespace folioport::window {

/// Says how a run has ended, and below it what became of each file. Answers as ShowMessageDlg: mrOpenFolder, mrLink for
/// the help, or any other.
int ShowRunResult(QWidget* parent, const ConversionRun::Report& report);

}  // namespace folioport::window
