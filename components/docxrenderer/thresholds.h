#pragma once

#include <cstddef>

// Every number that decides what a page is made of. A name that ends in "Em" is a multiple of the font size at that
// place, one that ends in "Share" a part of a whole; all other lengths are points.

namespace folioport::docxrenderer::threshold {

// What a page holds
inline constexpr unsigned mostGlyphs = 500'000;
inline constexpr unsigned mostTextBytes = 8 << 20;
inline constexpr unsigned mostDrawingBytes = 128 << 20;  // of its tape, marks, clips and links

// Glyphs
inline constexpr double smallestFontSize = 1;
inline constexpr double largestFontSize = 1638;
inline constexpr double glyphAscentEm = 0.8;  // the box of a glyph or line, from the base line
inline constexpr double glyphDescentEm = 0.2;
inline constexpr double glyphCoreEm = 0.6;       // a glyph is hidden when it is so up to this height
inline constexpr double glyphCoreShare = 0.8;    // and in this much of its width
inline constexpr int mostLayersOverGlyph = 200;  // that hide only a part of it
inline constexpr double italicLean = 0.1;        // the tangent from which a leaning glyph is italic
inline constexpr double doubleGlyphEm = 0.1;
inline constexpr double doubleWordEm = 0.4;
inline constexpr int leastRepeatedLetters = 3;
inline constexpr double boldShiftEm = 0.002;   // a double that is shifted less only repeats
inline constexpr double accentRiseEm = 0.6;    // between the base lines of an accent and its letter
inline constexpr double dropCapitalRatio = 2;  // of its size to that of the lines beside it
inline constexpr double dropCapitalGapEm = 1.5;
inline constexpr int dropCapitalLineGlyphs = 12;     // at least, in the first of them
inline constexpr int dropCapitalTextGlyphs = 5000;   // at most, of a paragraph that is drawn before it
inline constexpr double recognizedBaseLineEm = 0.4;  // between those of neighbours in a line that was recognized
inline constexpr double raisedWordEm = 0.3;          // a smaller one that lies so much higher is the mark of a note
inline constexpr double loweredIndexEm = 0.1;        // a smaller number that lies so much lower than its letters
inline constexpr double leastRecognizedShare = 0.5;  // of its width, that such a word keeps before the next one
inline constexpr double smallestBulletEm = 0.12;     // of those that are drawn
inline constexpr double largestBulletEm = 0.55;      // a larger one is a check box, a button or an icon
inline constexpr double lowestBulletEm = 0.1;        // its centre, above the base line
inline constexpr double highestBulletEm = 0.5;
inline constexpr double squareRatio = 1.25;           // of its sides
inline constexpr double narrowestBulletGapEm = 0.28;  // between it and its text; nearer text labels a point
inline constexpr double widestBulletGapEm = 1.2;
inline constexpr unsigned mostStepsToText = 2;  // of drawing; the underline of a link comes before its text
inline constexpr double decorationEndEm = 0.5;
inline constexpr double underlineDepthEm = 0.3;
inline constexpr double lowestStrikeEm = 0.2;
inline constexpr double highestStrikeEm = 0.45;
inline constexpr double thickestDecorationEm = 0.25;  // a thicker one is a bar behind the text

// Lines
inline constexpr double sameAngleDegrees = 0.1;
inline constexpr double levelDegrees = 2;  // the lines of a scan are seldom quite level
inline constexpr double sameBaseLineEm = 0.2;
inline constexpr double baseLineNoiseEm = 0.05;
inline constexpr double strandGapEm = 0.6;  // glyphs that are drawn one after the other belong together up to this
inline constexpr double overprintEm = 0.7;
inline constexpr double watermarkRatio = 2.5;  // of its size to that of the text that it lies over
inline constexpr double largestScriptShare = 0.85;
inline constexpr double smallestScriptShare = 0.45;  // the lines beside a drop capital are smaller
inline constexpr double smallestLabelShare = 0.7;    // of the size of the value beside it
inline constexpr double superscriptRiseEm = 0.55;
inline constexpr double subscriptDropEm = 0.3;
inline constexpr double stampedEm = 0.4;       // less of a rise makes two texts print over each other
inline constexpr double scriptGapEm = 1;       // blanks may stand on both sides of a note's mark
inline constexpr double stretchGapEm = 0.5;    // up to which the words of a base line are one script, or one host
inline constexpr double stackedWordEm = 2;     // longer scripts above each other are two words
inline constexpr double fractionRiseEm = 0.8;  // of a numerator, and the drop of a denominator
inline constexpr double blankEm = 0.15;
inline constexpr double drawnBlankEm = 0.05;
inline constexpr double usualBlankEm = 0.25;
inline constexpr double ideographBlankEm = 0.5;
inline constexpr double koreanMixedBlankEm = 0.3;  // word processors leave a quarter beside Latin letters and digits
inline constexpr int spacedLetters = 4;
inline constexpr int longestSpacedWord = 20;  // more letters with no wider gap are single ones
inline constexpr double narrowestSpacingEm = 0.03;
inline constexpr double widestSpacingEm = 0.5;
inline constexpr double sameSpacingEm = 0.02;
inline constexpr double tabEm = 1.01;  // an em space is still a blank
inline constexpr double widestJustifiedBlankEm = 3;
inline constexpr double justifiedBlankRatio = 2;  // of the widest blank of a justified line to its narrowest
inline constexpr double justifiedEdge = 1;
inline constexpr int leaderDots = 4;
inline constexpr double shortestLeaderEm = 2.5;  // an ellipsis after a full stop is shorter
inline constexpr double verticalDriftEm = 0.3;
inline constexpr double shortestVerticalStepEm = 0.4;
inline constexpr double longestVerticalStepEm = 1.5;

// Rules and tables

inline constexpr double levelDeviation = 0.1;  // between the ends of a level or upright edge
inline constexpr double thinnestRule = 0.25;
inline constexpr double thickestFilledRule = 3;
inline constexpr double sameRuleLine = 1.5;
inline constexpr double ruleGap = 2;  // that rules bridge, along their line and to each other
inline constexpr double sameGridLine = 3;
inline constexpr double letterJointEm = 0.05;    // between the letters of a word that are drawn one by one
inline constexpr double shadedShare = 0.8;       // of a cell
inline constexpr double cutLettersShare = 0.01;  // of a table: overfull lines of a text are fewer
inline constexpr unsigned mostRules = 20'000;
inline constexpr unsigned mostTableColumns = 63;
inline constexpr unsigned deepestTable = 8;
inline constexpr std::size_t mostOpenTables = 100;           // with few lines or none, on one page
inline constexpr std::size_t mostRowEdges = 5000;            // that part rows or words
inline constexpr double widestWordGapEm = 0.61;              // without a blank; fonts of equal letters leave most
inline constexpr double narrowestEdge = 12;                  // of a rule or ground that may part rows
inline constexpr double outerEdgeEm = 1.2;                   // how far a table may reach beyond its text
inline constexpr std::ptrdiff_t fewestLinesBesideTable = 5;  // that tell whether one of its columns is the page's text
inline constexpr double textColumnShare = 0.3;               // of those lines
inline constexpr double filledShare = 0.6;                   // of its cells
inline constexpr double filledShareBelowHead = 0.4;          // where each column has its own
inline constexpr double fullLineShare = 0.92;                // of a line of running text, that its words take
inline constexpr double otherFontShare = 0.02;      // of a page that isn't wholly in one font, as a printout is
inline constexpr double sameLetterEm = 0.005;       // by which the widths of equally wide ones differ
inline constexpr double typedShare = 0.75;          // of the letters of code, that are equally wide
inline constexpr double widestCellPitchEm = 1.65;   // between the lines of a cell
inline constexpr double smallestLineShare = 0.7;    // of the size of the line above it in a cell
inline constexpr double headHeightEm = 2.5;         // with two lines
inline constexpr double widestRuledGapEm = 4;       // between rows with a line between them
inline constexpr std::size_t fewestPartedRows = 2;  // that have lines only between their columns
inline constexpr double textGutterEm = 0.4;         // between texts side by side
inline constexpr std::size_t mostCellTexts = 8;     // of texts side by side; more are a column of the page or a chart
inline constexpr double largestStampShare = 0.1;    // of a table that it lies across
inline constexpr std::size_t mostStampText = 50;    // letters that are drawn after it

// Pictures and art

inline constexpr double longestPageSide = 558 / 25.4 * 72;
inline constexpr double shortestPageSide = 7.2;
inline constexpr double stripGap = 0.5;
inline constexpr double artOverPicture = 1;  // how far a mark must reach into a picture to lie over it
inline constexpr double pieceGap = 6;
inline constexpr double groundShare = 0.8;        // of the page: a larger fill joins no other mark
inline constexpr double backdropTextShare = 0.1;  // of a piece or picture
inline constexpr double diagramTextShare = 0.3;
inline constexpr int leastDiagramShapes = 12;
inline constexpr double largestDiagramShare = 0.4;      // of the page
inline constexpr std::ptrdiff_t leastDiagramMarks = 6;  // without text on them
inline constexpr std::ptrdiff_t leastDiagramBars = 3;   // of different sizes; curves count alike
inline constexpr double smallestDiagram = 36;
inline constexpr std::size_t mostLabelWords = 40;  // that an alternative text tells
inline constexpr double labelGapEm = 2.5;          // between a diagram and its labels
inline constexpr double legendShare = 0.5;         // of a diagram's width, up to which its legend lies beside it
inline constexpr double largestSign = 24;          // of a legend
inline constexpr double widestShadow = 36;         // around a box
inline constexpr double framedShare = 0.5;         // that a picture and the art behind it have in common
inline constexpr double inkOverhangEm = 0.15;
inline constexpr double thinnestFigure = 3;
inline constexpr double leastPieceDpi = 150;
inline constexpr double greatestPieceDpi = 300;
inline constexpr double jpegShare = 0.5;  // of a piece
inline constexpr double mostPiecePixels = 25'000'000;
inline constexpr double mostPixelsForMask = 9'000'000;  // to which a finer mask enlarges its picture: A4 at 300 dpi
inline constexpr unsigned mostPieces = 200;
inline constexpr unsigned mostPictures = 200;  // of a page that stay pictures

// Reading order
inline constexpr double gutterEm = 0.8;
inline constexpr double drawnGutterEm = 0.65;     // between columns that were drawn one after the other
inline constexpr double columnSegmentEm = 12;     // what counts as a line of a column
inline constexpr unsigned mostDrawnParts = 5000;  // of lines; with more, their order tells nothing
inline constexpr int leastColumnSegments = 3;
inline constexpr double longWordEm = 2;
inline constexpr int fewestListLines = 8;  // of a column whose lines are short
inline constexpr int mostEmptyValues = 3;  // at the end of a form
inline constexpr double pairShare = 0.75;  // of labels or their values, that have a partner
inline constexpr double tornShare = 0.2;   // of a list's entries, beside the middle of a sentence
inline constexpr int mostBands = 16;       // of columns, on one page
inline constexpr double smallestBox = 20;  // with two lines
inline constexpr int mostBoxes = 200;      // of a page, that may stand in its text
inline constexpr double besideTextEm = 2;  // how far a note may lie from the text that it stands beside
inline constexpr int mostLooseRows = 3;    // of a title above a band, or of closing lines below it
inline constexpr double looseRowEm = 0.6;  // the white that parts them from it
inline constexpr double runningHeadShare = 0.1;
inline constexpr double runningHeadGapEm = 2;
inline constexpr double overlapEm = 0.3;      // by which blocks of one flow may reach into each other
inline constexpr int mostPicturesOver = 200;  // that are drawn after a figure, and looked at
inline constexpr double anchorDepth = 6;      // how far into its paragraph an anchor may lie
inline constexpr double bottomMargin = 18;
inline constexpr double roomAboveMargin = 4;  // for what rounding and empty paragraphs add to the flow
inline constexpr double widestCellMargin = 12;

// Paragraphs
inline constexpr int mostLinesBeside = 8;  // between a line and the one below it
inline constexpr double sizeShare = 0.1;
inline constexpr double pitchTolerance = 1.15;
inline constexpr double widestPitchEm = 2.2;
inline constexpr double widestBlankEm = 2;
inline constexpr int wordsForEachGap = 4;     // in running text
inline constexpr int fewestTypedLetters = 8;  // of a line in a font whose letters all are equally wide
inline constexpr double widestTypedEm = 0.75;
inline constexpr double typedNoiseEm = 0.05;
inline constexpr int fewestColumnLines = 4;      // of a column that stands alone on its page
inline constexpr std::size_t fewestEntries = 4;  // of a list without marks
inline constexpr double narrowestColumnEm = 8;
inline constexpr double narrowColumnShare = 0.6;  // of the page's text
inline constexpr double shareWithRoom = 0.1;      // of its lines, for the next one's first word
inline constexpr double partOfWordEm = 2.5;       // more room would have taken a part of the next word
inline constexpr unsigned mostCompounds = 100'000;
inline constexpr double roomToSpareEm = 1;
inline constexpr double blankEndShare = 0.1;  // of the ends of Korean lines, from which on they show their blanks
inline constexpr double proseLineEm = 20;     // shorter lines may be verse
inline constexpr double sameStartEm = 0.5;    // centres too
inline constexpr double sameEndEm = 0.3;
inline constexpr double samePlace = 1;  // the ends of justified lines, and of segments at one tab stop
inline constexpr double firstLineEm = 4;
inline constexpr double centredDifferenceEm = 1;
inline constexpr double centredMarginEm = 2;
inline constexpr int mostLinesBetweenDashes = 6;    // of one list
inline constexpr int mostMarksBetween = 50;         // of lists inside an item
inline constexpr double blankAfterMarkEm = 0.5;     // more is a tab
inline constexpr unsigned mostLists = 2000;         // beyond them, bullets that only look different share one
inline constexpr int mostPagesInsideParagraph = 2;  // of pictures only, before it goes on
inline constexpr int mostHeadingLines = 3;
inline constexpr double headingSizes[] = {1.6, 1.25, 1.15};  // of each level, times the body size
inline constexpr double paragraphGapsEm[] = {0.45, 1.2};     // a flow gets a step of space for each
inline constexpr double singleLineEm = 1.2;
inline constexpr double widthToSpareEm = 0.2;
inline constexpr double unscaledShare = 0.02;
inline constexpr double unknownWidthShare = 0.45;  // by which a line may grow in a font that we can't measure
inline constexpr double guessedShare = 0.2;        // of a paragraph whose widths still count as known
inline constexpr double lightTextShare = 0.75;     // of white's brightness

}  // namespace folioport::docxrenderer::threshold
