#pragma once

#include <memory>
#include <string>
#include <vector>

#include "components/rtf/reader/RtfReader.h"
#include "components/rtf/words/shapeLists.h"

namespace folioport::rtf {

class ParagraphContentBuilder;

/// Reads `\shp`, and the properties that a picture has for its frame.
class ShapeReader : public RtfAbstractReader {
public:
    class ShapePropertyReader;
    class ShapePropertyValueReader;

    ShapeReader(RtfReader& reader, RtfShape& shape) : RtfAbstractReader(reader), shape_(shape) {}

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExitReader() override;

    /// Whether there is anything to see.
    static bool isValid(const RtfShape& shape);

private:
    RtfShape& shape_;
    FreeForm form_;
};

/// Reads `\shpgrp`, whose own words are those of a shape.
class ShapeGroupReader final : public ShapeReader {
public:
    ShapeGroupReader(RtfReader& reader, RtfShapeGroup& group) : ShapeReader(reader, group), group_(group) {}

    bool ExecuteCommand(const Word& word, Number parameter) override;

private:
    RtfShapeGroup& group_;
};

/// Reads `\do`, a drawing as older programs write it, and puts its text boxes into the text round it.
class DrawingObjectReader final : public RtfAbstractReader {
public:
    DrawingObjectReader(RtfReader& reader, ParagraphContentBuilder& outer) : RtfAbstractReader(reader), outer_(outer) {}

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExitReader() override;

private:
    ParagraphContentBuilder& outer_;
    Number horizontalAnchor_ = RtfShape::Column;
    Number verticalAnchor_ = RtfShape::Paragraph;
    std::vector<std::unique_ptr<RtfShape>> textBoxes_;
};

/// Reads `{\sp{\sn name}{\sv value}}`.
class ShapeReader::ShapePropertyReader final : public RtfAbstractReader {
public:
    ShapePropertyReader(RtfReader& reader, RtfShape& shape, FreeForm& form)
        : RtfAbstractReader(reader), shape_(shape), form_(form) {}

    bool ExecuteCommand(const Word& word, Number parameter) override;

private:
    RtfShape& shape_;
    FreeForm& form_;
    std::string name_;
};

class ShapeReader::ShapePropertyValueReader final : public RtfAbstractReader {
public:
    ShapePropertyValueReader(RtfReader& reader, RtfShape& shape, FreeForm& form, const std::string& name)
        : RtfAbstractReader(reader), shape_(shape), form_(form), name_(name) {}

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExecuteText(std::string_view text) override { value_ += text; }
    void ExitReader() override;

private:
    RtfShape& shape_;
    FreeForm& form_;
    const std::string& name_;
    std::string value_;
};

}  // namespace folioport::rtf
