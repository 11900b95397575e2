#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "document/model/drawings/RtfPicture.h"
#include "document/model/drawings/ShapeGeometry.h"
#include "document/model/text/RtfField.h"

namespace folioport::document {

/// Angles, opacities and crops of shapes count in parts of which so many make one.
inline constexpr std::int64_t shapeFraction = 65536;
Number inShapeFractions(double value);

/// One colour of a gradient.
struct ShapeGradientStop {
    double Position = 0;  // 0 to 1
    std::int32_t Color = 0;
    double Opacity = 1;
};

/// A drawing, a text box, or the frame that every picture has.
struct RtfShape {
    enum TypeCode {
        Rectangle = 1,
        RoundRectangle = 2,
        Oval = 3,
        Arc = 19,
        Line = 20,
        Connector = 32,
        PictureFrame = 75,
        FreeForm = 100,
        TextBox = 202
    };
    enum HorizontalAnchorCode { PageX = 1, MarginX, Column };
    enum VerticalAnchorCode { PageY = 1, MarginY, Paragraph };
    enum WrapCode { TopAndBottom = 1, Square, NoWrap, Tight, Through };
    enum WrapSideCode { BothSides = 0, LeftSide, RightSide, LargestSide };
    enum PositionCode { Absolute = 0, LeftOrTop, Center, RightOrBottom, Inside, Outside };
    enum RelationCode {
        Margin = 0,
        Page,
        TextColumn,
        CharacterOrLine,
        FirstMargin,
        LastMargin,
        InnerMargin,
        OuterMargin
    };
    enum FillTypeCode { Solid = 0, Shade = 4, ShadeFromCentre, ShadeFromShape, ScaledShade };
    enum ArrowheadCode { NoArrow = 0, Triangle, Stealth, Diamond, Dot, OpenArrow };
    enum TextAnchorCode { TextAtTop = 0, TextInMiddle, TextAtBottom };
    enum TextWrapCode { WrapsText = 0, KeepsLines = 2 };
    enum TextFlowCode { Horizontal = 0, EastAsianDownwards, Upwards, Downwards };

    bool PictureHolder = false;  // a picture of its own in the line
    bool TextIsDrawn = false;    // by the rules of presentations: it may touch the shape's line, and go beyond it
    bool TextGoesOn = false;     // what doesn't fit was seen: in another text box, or in smaller letters

    Number Left;  // twips from the anchors
    Number Top;
    Number Bottom;
    Number Right;
    Number ShapeId;
    Number ZOrder;
    Number InHeader;
    Number Wrap;
    Number WrapSide;
    Number BelowText = 0;
    Number LockAnchor;
    Number HorizontalAnchor = Column;
    Number VerticalAnchor = Paragraph;

    Number HorizontalPosition;  // PositionCode
    Number HorizontalRelation;  // RelationCode
    Number VerticalPosition;
    Number VerticalRelation;
    Number LayoutInCell;
    Number AllowOverlap;
    Number PercentHorizontalPosition;  // thousandths of what the place relates to
    Number PercentVerticalPosition;
    Number PercentWidth;
    Number PercentHeight;
    Number WidthRelation;
    Number HeightRelation;
    Number ColumnStart;
    Number ColumnSpan;
    Number IsBullet;
    Number Rotation;  // degrees in 1/65536
    Number FlipVertical;
    Number FlipHorizontal;
    Number ShapeType;         // TypeCode or another preset number
    Number WrapDistanceLeft;  // twips
    Number WrapDistanceTop;
    Number WrapDistanceRight;
    Number WrapDistanceBottom;
    Number Hidden;
    Number AdjustValue;  // handles of the preset, see AdjustValues
    Number Adjust2Value;
    Number Adjust3Value;
    Number Adjust4Value;
    Number Adjust5Value;
    Number Adjust6Value;
    Number Adjust7Value;
    Number Adjust8Value;
    Number Adjust9Value;
    Number Adjust10Value;
    Number ConnectionSites;
    Number ConnectorStyle;
    Number CropFromTop;  // in 1/65536 of the picture
    Number CropFromBottom;
    Number CropFromLeft;
    Number CropFromRight;
    Number GroupBottom;  // the space in which a group places its members
    Number GroupLeft;
    Number GroupRight;
    Number GroupTop;
    Number RelativeBottom;  // the place of a member in that space
    Number RelativeLeft;
    Number RelativeRight;
    Number RelativeTop;
    Number RelativeRotation;
    Number HeightInStack;  // goes before ZOrder
    Number LineStartArrowhead;
    Number LineEndArrowhead;
    Number LineStartArrowWidth;
    Number LineStartArrowLength;
    Number LineEndArrowWidth;
    Number LineEndArrowLength;
    Number Filled;     // on unless it is 0
    Number FillColor;  // red + 256 × green + 65536 × blue
    Number Stroked;    // on unless it is 0
    Number LineColor;
    Number LineWidth;  // EMU, 12700 to a point
    Number FitToText;  // the box grows with its text
    Number InLine;     // it stands in the line as a character does, whatever its place says

    Number FillType;       // FillTypeCode
    Number FillBackColor;  // at the end of a gradient
    Number FillOpacity;    // in 1/65536
    Number FillBackOpacity;
    Number FillAngle;   // degrees in 1/65536, anticlockwise; at 0 a gradient runs upwards
    Number FillFocus;   // percent: 100 turns a gradient round, 50 lets it run there and back
    Number FillToLeft;  // the centre of a round gradient, in 1/65536 of the box
    Number FillToTop;
    Number LineOpacity;
    Number LineDashing;  // these three are codes of their tables in shapeFields.h
    Number LineCap;
    Number LineJoin;
    Number TextLeft;  // twips between the text and the sides of its area
    Number TextTop;
    Number TextRight;
    Number TextBottom;
    Number TextAnchor;    // TextAnchorCode
    Number TextWrap;      // TextWrapCode
    Number TextFlow;      // TextFlowCode
    Number TextRotation;  // beyond that of the shape, in the same unit
    Number TextColor;     // of text without a colour of its own
    Number PictureOpacity;
    Number ArtBold;
    Number ArtItalic;
    Number EffectLeft;  // twips that it takes beyond its box
    Number EffectTop;
    Number EffectRight;
    Number EffectBottom;

    std::string Preset;                            // its name in DrawingML; it goes before the type
    std::map<std::string, double> Handles;         // of that preset, by name, in 1/100,000
    ShapeGeometry Geometry;                        // figures and a text area of its own go before those of a preset
    std::vector<ShapeGradientStop> GradientStops;  // in place of the two colours of a gradient
    std::string ArtFont;

    std::string AlternativeText;  // says what it shows, to those who can't see it
    std::string MetroBlob;
    std::string ArtText;                    // the shape consists of these letters, as watermarks do
    std::vector<std::int32_t> WrapPolygon;  // x, y, x, y …
    TextItemContainer Text;                 // of a text box
    std::unique_ptr<RtfPicture> Picture;

    static const std::array<Number RtfShape::*, 10> AdjustValues;

    /// The type, or what the content says where neither one nor an outline is given: a text box, a picture frame or a
    /// rectangle.
    std::int64_t getShapeType() const;

    bool hasGradient() const { return FillType >= Shade && FillType <= ScaledShade; }
    bool hasRoundGradient() const { return FillType == ShadeFromCentre || FillType == ShadeFromShape; }
    /// Takes them in any order.
    void setGradientStops(std::vector<ShapeGradientStop> stops);
    /// Whether it has figures that no type stands for.
    bool isFreeForm() const {
        return !Geometry.Figures.empty() && (ShapeType.value_or(0) == 0 || ShapeType == FreeForm);
    }

    /// RTF gives a shape that is turned by about 90 or 270 degrees the box of its turned form. This exchanges the one
    /// box for the other; doing it twice gives the first box again.
    static void ExchangeRotatedRect(std::int64_t degrees, Number& left, Number& top, Number& right, Number& bottom);
};

inline constexpr std::array<Number RtfShape::*, 10> RtfShape::AdjustValues{
    &RtfShape::AdjustValue,  &RtfShape::Adjust2Value, &RtfShape::Adjust3Value, &RtfShape::Adjust4Value,
    &RtfShape::Adjust5Value, &RtfShape::Adjust6Value, &RtfShape::Adjust7Value, &RtfShape::Adjust8Value,
    &RtfShape::Adjust9Value, &RtfShape::Adjust10Value};

using ShapeItem = std::variant<std::unique_ptr<RtfShape>, std::unique_ptr<RtfShapeGroup>>;

/// Shapes that are placed together. The group's own fields place it and give it its inner space.
struct RtfShapeGroup : RtfShape {
    std::vector<ShapeItem> Members;
};

/// An object of another program.
struct RtfOle {
    enum KindCode { Embedded = 1, Linked };

    Number Kind;
    Number Width;  // twips
    Number Height;
    std::string ClassName;
    DataFile Data;                     // a compound file, whatever the object came from; none for a linked object
    std::unique_ptr<RtfShape> Result;  // shows the object

    bool IsValid() const { return Width.has_value() && Height.has_value() && !Data.empty(); }
};

}  // namespace folioport::document
