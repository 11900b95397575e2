/*
 * Makes the documents for the pictures out of two HTML texts, a drawn chart, a short text file and
 * one example book. writeSamples puts the sources into the folder, has the program's own engine
 * convert them in one batch, waits for its end and then cuts one result short to get a damaged
 * file. twentySamples lists those files and fills up the number with copies of one of them, so
 * writeSamples has to have run in the same folder. An application object has to exist, since the
 * wait runs its event loop.
 */
#include "tools/screens/samples.h"

#include <QImage>
#include <QPainter>
#include <QTest>
#include <atomic>

#include "interfaces/IKwOfficeUniversalConverter.h"
#include "interfaces/TaskXml.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "platform/object/create.h"

namespace folioport::tools {

namespace {

// The picture is named by a relative path, so visitors.png has to lie beside the HTML file when it
// is converted. Two forced page breaks make it at least three pages long, which gives the preview
// something to leaf through.
constexpr const char* report = R"(<!DOCTYPE html>
<html><head><meta charset="utf-8"><title>Annual report</title><style>
body { font-family: Carlito; font-size: 11pt; line-height: 1.45 }
h1 { font-size: 26pt; color: #1f3f7a; margin-bottom: 2pt }
h2 { font-size: 15pt; color: #1f3f7a; margin-top: 18pt }
.lead { font-size: 13pt; color: #555 }
table { border-collapse: collapse; width: 100% }
th { text-align: left; border-bottom: 1pt solid #1f3f7a; padding: 4pt }
td { border-bottom: 0.5pt solid #ccd; padding: 4pt }
</style></head><body>
<h1>The year by the river</h1>
<p class="lead">What the museum of paper and print did in the past twelve months, and what comes next.</p>
<p><img src="visitors.png" width="640" height="230"></p>
<p>More people came than in any year before. Most of them took part in a workshop, and every third one came again.
The old mill turned for forty-one days; on each of them a sheet of paper was made from first to last, from rags to
watermark. The shop sold what was made on the same day.</p>
<h2>Rooms</h2>
<table><tr><th>Room</th><th>Opened</th><th>Visitors</th></tr>
<tr><td>The mill</td><td>April</td><td>12,480</td></tr>
<tr><td>Type and press</td><td>May</td><td>18,210</td></tr>
<tr><td>Maps of the coast</td><td>September</td><td>7,905</td></tr></table>
<h2>Workshops</h2>
<p>Two hundred and sixteen workshops were held, sixty more than planned. The longest took a week: eleven people bound
the letters of their grandparents. The shortest took a quarter of an hour and was for children under six, who printed
potatoes, leaves and, once, a tie.</p>
<p>Each workshop now begins with a walk through the rooms. It turned out that people who have seen the big press at work
are more patient with the small one.</p>
<h2 style="page-break-before: always">Next year</h2>
<p>The reading room gets new light, and the catalogue its second volume. In spring the river will be let into the old
channel again, so that the wheel turns all year. We thank all who helped, and look forward to seeing them.</p>
<p><img src="visitors.png" width="640" height="230"></p>
<h2 style="page-break-before: always">Thanks</h2>
<p>To the friends of the museum, to the town, and to everybody who gave paper.</p>
</body></html>)";

// Source of all the files called Invitation and also of Contract.pdf, which differs by its
// password.
constexpr const char* note = R"(<!DOCTYPE html><html><head><meta charset="utf-8"></head>
<body style="font-family: Caladea; font-size: 12pt"><h1 style="color: #8a3b12">An invitation</h1>
<p>On the first Sunday in May the mill opens its doors. There will be bread, music, and the first sheet of the year.</p>
<p>Please tell us by the end of April whether you can come.</p></body></html>)";

void drawChart(const std::filesystem::path& file) {
    // Twice the 640 by 230 at which the report shows it, so that the chart stays sharp when
    // enlarged.
    QImage chart(1280, 460, QImage::Format_RGB32);
    chart.fill(Qt::white);
    QPainter painter(&chart);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    // Heights in pixels above the base line at 430. The largest, 390, begins at 40 and so fits
    // into the picture; it is month 7 counted from zero, the one painted dark. Bars start 105
    // apart and are 78 wide, so the last covers 1175 to 1253 of 1280.
    const int visitors[] = {90, 120, 160, 230, 330, 300, 370, 390, 310, 260, 180, 240};
    for (int month = 0; month < 12; ++month) {
        painter.setBrush(month == 7 ? QColor(0x1F3F7A) : QColor(0x9DB7E4));
        painter.drawRoundedRect(QRect(20 + month * 105, 430 - visitors[month], 78, visitors[month]), 6, 6);
    }
    painter.fillRect(0, 430, 1280, 3, QColor(0x1F3F7A));
    // The painter has to let go of the image before it is saved.
    painter.end();
    chart.save(QString::fromStdString(file));
}

struct Completion : BatchListener {
    void OnComplete() override { isThere = true; }
    // Atomic, so that the engine may report from a thread other than the one that waits.
    std::atomic<bool> isThere = false;
};

}  // namespace

void writeSamples(const std::filesystem::path& folder) {
    const std::filesystem::path web = folder / "Annual report.html", invitation = folder / "Invitation.html";
    drawChart(folder / "visitors.png");
    writeFile(web, report);
    writeFile(invitation, note);
    writeFile(folder / "Opening hours.txt", "Tuesday to Sunday, 10 to 18\nOn Thursdays until 21");

    // Each source has a number of its own and a list of targets, so the report and the invitation
    // are each named once and yield several files. Contract.pdf gets its password through the
    // options of its target.
    TaskXml task;
    task.add({1, web},
             {{folder / "Annual report.docx", fileType::docx}, {folder / "Annual report.pdf", fileType::pdf}});
    task.add({2, invitation}, {{folder / "Invitation.rtf", fileType::rtf},
                               {folder / "Invitation.tiff", fileType::tiff},
                               {folder / "Invitation.mht", fileType::mht},
                               {folder / "Contract.pdf", fileType::pdf,
                                R"(<PDFOptions><Encryption><UserPassword value="river"/></Encryption></PDFOptions>)"}});
    task.add({3, std::filesystem::absolute("examples/welcome.fb2")}, {folder / "Welcome.docx", fileType::docx});
    const auto engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
    Completion completion;
    // Subscribed before Start, so that even a very quick end is noticed. The order of the
    // declarations counts as well: the subscription is destroyed first, then the listener that it
    // refers to, then the engine.
    const Subscription subscription = engine->Subscribe(completion);
    engine->Start(task.take());
    // Events go on being handled during the wait. After 60 seconds the program ends, as there
    // would be nothing to take pictures of.
    if (!QTest::qWaitFor([&] { return completion.isThere.load(); }, 60000)) qFatal("The documents can't be made.");
    // A DOCX is a ZIP archive with its directory at the end, so the first 4,000 bytes have the
    // look of one but can't be opened as usual. This works as long as the report is larger than
    // that.
    writeFile(folder / "Damaged.docx", readFile(folder / "Annual report.docx").substr(0, 4000));
}

std::vector<std::filesystem::path> twentySamples(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    // The order matters to takeAll, which opens the first five alone: three forms of the report
    // and two of the invitation.
    for (const char* name :
         {"Annual report.docx", "Annual report.pdf", "Annual report.html", "Invitation.rtf", "Invitation.tiff",
          "Invitation.html", "Invitation.mht", "Opening hours.txt", "Welcome.docx", "Contract.pdf"})
        files.push_back(folder / name);
    // Ten invoices bring the ten files above to twenty. Months are padded to two digits, so 3
    // gives "Invoice 2026-03.rtf" and 10 gives "Invoice 2026-10.rtf", and the names sort by month.
    for (int month = 1; month <= 10; ++month) {
        files.push_back(folder /
                        ("Invoice 2026-" + std::string(month < 10 ? "0" : "") + std::to_string(month) + ".rtf"));
        // Copies that are there already are kept, so a second call for the same folder doesn't
        // throw.
        std::filesystem::copy_file(folder / "Invitation.rtf", files.back(),
                                   std::filesystem::copy_options::skip_existing);
    }
    return files;
}

}  // namespace folioport::tools
