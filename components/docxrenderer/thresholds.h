#pragma once

// Every number that decides what a page is made of. A name that ends in "Em" is a multiple of the font size at that
// place, one that ends in "Share" a part of a whole; all other lengths are points.

namespace folioport::docxrenderer::threshold {

// Glyphs

// Lines

// Rules and tables

// Pictures and art

// Reading order

// Paragraphs

}  // namespace folioport::docxrenderer::threshold
