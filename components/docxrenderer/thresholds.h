#pragma once

// Every number that decides what a page is made of. A name that ends in "Em" is a multiple of the font size at that
// place, one that ends in "Share" a part of a whole; all other lengths are points.

namespace folioport::docxrenderer::threshold {

// Glyphs

// Lines

// Rules and tables

inline constexpr double levelDeviation = 0.1;  // between the ends of a level or upright edge
inline constexpr double thinnestRule = 0.25;
inline constexpr double thickestFilledRule = 3;
inline constexpr double sameRuleLine = 1.5;
inline constexpr double ruleGap = 2;  // that rules bridge, along their line and to each other
inline constexpr double sameGridLine = 3;
inline constexpr double shadedShare = 0.8;  // of a cell
inline constexpr unsigned mostRules = 20'000;
inline constexpr unsigned mostTableColumns = 63;
inline constexpr unsigned deepestTable = 8;

// Pictures and art

inline constexpr double longestPageSide = 558 / 25.4 * 72;
inline constexpr double stripGap = 0.5;
inline constexpr double artOverPicture = 1;  // how far a mark must reach into a picture to lie over it
inline constexpr double pieceGap = 6;
inline constexpr double groundShare = 0.8;        // of the page: a larger fill joins no other mark
inline constexpr double backdropTextShare = 0.1;  // of a piece or picture
inline constexpr double thinnestFigure = 3;
inline constexpr double leastPieceDpi = 150;
inline constexpr double greatestPieceDpi = 300;
inline constexpr double jpegShare = 0.5;  // of a piece
inline constexpr double mostPiecePixels = 25'000'000;
inline constexpr unsigned mostPieces = 200;
inline constexpr unsigned mostPictures = 200;  // of a page that stay pictures

// Reading order

// Paragraphs

}  // namespace folioport::docxrenderer::threshold
