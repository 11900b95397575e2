#pragma once

#include <QStringList>

#include "app/documents/TDocumentInfo.h"

namespace folioport::window {

/// What a message names that the window can't open or convert, and apart from it what the command ./convert can.
class RefusedFiles {
public:
    void add(const QString& name, const QString& reason);
    void addForCommand(const QString& name) { forCommand_ += name; }
    /// A document that takes no part in a run to `target`.
    void add(const TDocumentInfo& document, OfficeFileType target);

    bool isEmpty() const { return others_.isEmpty() && forCommand_.isEmpty(); }
    /// Whether the command can convert them all.
    bool areForCommand() const { return others_.isEmpty(); }
    /// A message that begins with `heading`, if that has a text.
    QString below(const QString& heading) const;

private:
    QStringList others_, forCommand_;
};

}  // namespace folioport::window
