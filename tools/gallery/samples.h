#pragma once

#include <QImage>
#include <QString>

namespace folioport::tools {

// What the gallery shows. The same number always gives the same.

/// A page of a document, or a photo of hills.
QImage samplePage(int number, QSize size, qreal ratio);
QImage samplePhoto(int number, QSize size, qreal ratio);

struct SampleFile {
    QString name, kind;
    int kilobytes;
    int day;  // of its last change, counted back from today
};
SampleFile sampleFile(int number);

}  // namespace folioport::tools
