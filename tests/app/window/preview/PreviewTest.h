#pragma once

#include <QAbstractScrollArea>
#include <QApplication>
#include <QTest>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "app/documents/DocumentDesk.h"
#include "app/frames/preview/TFrameDocumentPreview.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/create.h"

namespace folioport::window {

/// A preview in a window, and real documents for it.
struct PreviewTest : testing::Test {
    TemporaryFolder folder{std::filesystem::temp_directory_path()};
    Notices notices;
    DocumentDesk desk{notices, create<IKwOfficeFormatChecker>("CKwOfficeFormatChecker"),
                      create<IKwOfficeFilesCache>("CKwOfficeFilesCache"), folder.path()};
    TFrameDocumentPreview preview{notices};

    PreviewTest() {
        preview.resize(700, 600);
        preview.show();
    }

    /// A PDF with pages of 200 x 200 points, each with a black square at another place. Its content follows.
    std::filesystem::path pdf(const char* name, int pages, const std::string& mediaBox = "[0 0 200 200]") {
        std::string kids, objects;
        for (int page = 0; page < pages; ++page) {
            const std::string number = std::to_string(10 + 2 * page), next = std::to_string(11 + 2 * page);
            const std::string content = std::to_string(20 + page * 20 % 140) + " 60 40 40 re f";
            kids += number + " 0 R ";
            objects += number + " 0 obj << /Type /Page /Parent 2 0 R /MediaBox " + mediaBox + " /Contents " + next +
                       " 0 R >> endobj\n" + next + " 0 obj << /Length " + std::to_string(content.size()) +
                       " >> stream\n" + content + "\nendstream endobj\n";
        }
        const auto path = folder.path() / name;
        writeFile(path, "%PDF-1.4\n1 0 obj << /Type /Catalog /Pages 2 0 R >> endobj\n2 0 obj << /Type /Pages /Count " +
                            std::to_string(pages) + " /Kids [" + kids + "] >> endobj\n" + objects +
                            "trailer << /Root 1 0 R >>\n");
        return path;
    }

    /// Opens a document and waits until it is shown.
    Document open(const std::filesystem::path& path) {
        const int number = desk.documents().count();
        desk.open({path});
        if (!waitFor([&] { return desk.documents().count() > number; })) return nullptr;
        const Document document = desk.documents().at(number);
        preview.SetDocument(document);
        return waitFor([&] { return preview.GetCurrentPage() >= 0; }) ? document : nullptr;
    }

    template <class Condition>
    bool waitFor(Condition condition) {
        return QTest::qWaitFor(condition, 30000);
    }

    template <class Widget = QWidget>
    Widget* child(const char* name) {
        return preview.findChild<Widget*>(name);
    }
    QWidget* pageArea() { return child<QAbstractScrollArea>("PageView")->viewport(); }
    void wheel(QWidget* target, QPoint place, int notches, Qt::KeyboardModifiers modifiers = {}) {
        QWheelEvent event(place, target->mapToGlobal(place), {}, {0, 120 * notches}, {}, modifiers, Qt::NoScrollPhase,
                          false);
        QApplication::sendEvent(target, &event);
    }

    /// What is seen of the page, which is the only thing that is quite white.
    QImage page() {
        const QImage picture = pageArea()->grab().toImage().convertToFormat(QImage::Format_RGB32);
        QRect paper;
        for (int y = 0; y < picture.height(); ++y) {
            const auto* row = reinterpret_cast<const QRgb*>(picture.constScanLine(y));
            const auto* end = row + picture.width();
            const auto* first = std::find(row, end, qRgb(255, 255, 255));
            if (first == end) continue;
            const auto* last =
                std::find(std::reverse_iterator(end), std::reverse_iterator(row), qRgb(255, 255, 255)).base();
            paper |= QRect(static_cast<int>(first - row), y, static_cast<int>(last - first), 1);
        }
        return picture.copy(paper);
    }
};

/// The mean difference of two pictures, from 0 to 255; 255 for different sizes.
inline double difference(const QImage& one, const QImage& other) {
    if (one.size() != other.size() || one.isNull()) return 255;
    const QImage left = one.convertToFormat(QImage::Format_Grayscale8);
    const QImage right = other.convertToFormat(QImage::Format_Grayscale8);
    double sum = 0;
    for (int y = 0; y < left.height(); ++y) {
        for (int x = 0; x < left.width(); ++x) sum += std::abs(left.constScanLine(y)[x] - right.constScanLine(y)[x]);
    }
    return sum / left.width() / left.height();
}

}  // namespace folioport::window
