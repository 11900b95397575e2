#pragma once

namespace folioport::layout {

/// Reads a document on, a block or more at a time, while that is laid out.
class DocumentSource {
public:
    virtual ~DocumentSource() = default;
    /// Adds to the last section or to the table that ends it, completes them and begins the next one, or throws
    /// Failure.
    virtual void readOn() = 0;
    /// The share of the text that is read, 0 to 1.
    virtual double progress() const = 0;
};

}  // namespace folioport::layout
