#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "components/pdfwriter/file/CPdfXref.h"
#include "components/pdfwriter/page/CPdfGState.h"
#include "components/pdfwriter/page/ContentStream.h"
#include "components/pdfwriter/page/PageResources.h"

namespace folioport::pdfwriter {

/// What the content is in the middle of, which decides on the operators that may follow.
enum class GraphicsMode : std::int32_t { page = 1, path = 2, text = 4, clip = 8 };

/// One page of a document, A4 at first. Lengths are points.
class CPdfPage {
public:
    static constexpr double smallestSide = 1;
    static constexpr double largestSide = 14'400;

    explicit CPdfPage(CPdfXref& objects);
    CPdfPage(const CPdfPage&) = delete;
    CPdfPage& operator=(const CPdfPage&) = delete;

    Reference reference() const { return reference_; }
    double GetWidth() const { return width_; }
    double GetHeight() const { return height_; }
    /// Any size: a side below the smallest is widened, and one above the largest gives the page a larger unit.
    void resize(double width, double height);
    /// How many points one unit of the page's dictionary is. Operators count in points all the same; the matrix of a
    /// pattern doesn't.
    double userUnit() const;

    /// Ends what IPDFWriter has left open and gives the content for any operators. They must stand between "q" and "Q",
    /// and be complete before a call of IPDFWriter on the page, seal() or a save; state() tells what they inherit.
    ContentStream& directContent();
    PageResources& resources() { return resources_; }
    const CPdfGState& state() const { return progress_.states.back(); }

    /// Moves the content so far out of memory; what is written later becomes a further stream.
    void seal();
    /// Closes what is open in the file alone, so that the page can go on afterwards.
    void write(FileWriter& file, Reference parent, CPdfArray annotations) const;

private:
    friend class CheckedPage;

    /// How far the calls of IPDFWriter have come in the content.
    struct Progress {
        GraphicsMode mode = GraphicsMode::page;
        std::vector<CPdfGState> states{1};
        Point position;  // in a path, or in a text object
        Point subpathStart;
        Matrix textMatrix;  // of the line's start
    };

    /// The operator that ends the open path or text object.
    std::string_view endOfObject() const;
    CPdfArray writeContents(FileWriter& file) const;

    CPdfXref& objects_;
    Reference reference_;
    Compression compression_;
    double width_;
    double height_;
    CPdfDict extras_;  // rotation and transition
    PageResources resources_;
    std::vector<StoredData> sealed_;
    ContentStream content_;
    Progress progress_;
};

}  // namespace folioport::pdfwriter
