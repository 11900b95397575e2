#include "components/fo/elements/writeEquation.h"

#include <array>

#include "document/model/text/mathFields.h"
#include "platform/text/numbers.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::fo {
namespace {

using document::RtfMath;

/// An element whose arguments are written in a fixed order, each as a row, also when it is missing.
struct MathForm {
    std::string_view name, element;
    std::array<std::string_view, 3> arguments;
};
constexpr MathForm mathForms[] = {
    {"f", "x:fraction", {"num", "den"}},
    {"sSub", "x:scripts", {"e", "sub", "sup"}},
    {"sSup", "x:scripts", {"e", "sub", "sup"}},
    {"sSubSup", "x:scripts", {"e", "sub", "sup"}},
    {"sPre", "x:scripts-before", {"e", "sub", "sup"}},
    {"rad", "x:radical", {"e", "deg"}},
    {"nary", "x:operator", {"e", "sub", "sup"}},
    {"limLow", "x:limit-below", {"e", "lim"}},
    {"limUpp", "x:limit-above", {"e", "lim"}},
    {"func", "x:function", {"fName", "e"}},
    {"acc", "x:accent", {"e"}},
    {"groupChr", "x:brace", {"e"}},
    {"bar", "x:bar", {"e"}},
    {"borderBox", "x:border-box", {"e"}},
    {"phant", "x:phantom", {"e"}},
    {"d", "x:brackets"},  // these three hold all their arguments
    {"m", "x:matrix"},
    {"eqArr", "x:array"},
};

const RtfMath* elementIn(const document::MathItem& item) {
    const auto* element = std::get_if<std::unique_ptr<RtfMath>>(&item);
    return element ? element->get() : nullptr;
}

const RtfMath* childNamed(const RtfMath& element, std::string_view name) {
    for (const document::MathItem& item : element.Elements) {
        if (const RtfMath* child = elementIn(item); child && child->Name == name) return child;
    }
    return nullptr;
}

bool isSwitchedOn(const RtfMath* properties, std::string_view name) {
    const RtfMath* flag = properties ? childNamed(*properties, name) : nullptr;
    return flag && flag->Value != "off";
}

std::string_view valueOf(const RtfMath* properties, std::string_view name) {
    const RtfMath* property = properties ? childNamed(*properties, name) : nullptr;
    return property ? property->Value : std::string_view();
}

/// One word for each of the columns that an `mc` stands for.
std::string alignmentsOf(const RtfMath& columns) {
    constexpr int mostColumns = 255;
    const RtfMath* properties = childNamed(columns, "mcPr");
    const std::string_view alignment = valueOf(properties, "mcJc");
    const std::string_view word = alignment == "left" ? "start " : alignment == "right" ? "end " : "center ";
    std::string words;
    for (int rest = std::clamp(leadingNumberIfAny(valueOf(properties, "count")).value_or(1), 1, mostColumns); rest > 0;
         --rest)
        words += word;
    return words;
}

class EquationWriter {
public:
    EquationWriter(Writing& writing, const CharFormat& around) : writing_(writing), around_(around) {}

    void write(const RtfMath& equation, std::string_view display) {
        writing_.tag("x:math").text("display", display).beginContent();
        writeElement(equation);
        writing_.xml += "</x:math>";
    }

private:
    void writeElement(const RtfMath& element) {
        if (element.Name.ends_with("Pr")) return;
        const auto form = std::ranges::find(mathForms, element.Name, &MathForm::name);
        if (form == std::end(mathForms)) return writeContent(element);

        const RtfMath* properties = childNamed(element, element.Name + "Pr");
        writing_.tag(form->element);
        if (properties) writeProperties(*properties);
        if (properties && element.Name == "m") writeColumns(*properties);
        writing_.xml += '>';
        if (form->arguments.front().empty()) writeAllArguments(element);
        for (const std::string_view name : form->arguments) {
            if (!name.empty())
                writeRow(isSwitchedOn(properties, std::string(name) + "Hide") ? nullptr : childNamed(element, name));
        }
        writing_.xml.append("</").append(form->element).append(">");
    }

    /// They keep their names. An empty value counts: it is a bracket that isn't there.
    void writeProperties(const RtfMath& properties) {
        for (const document::MathItem& item : properties.Elements) {
            const RtfMath* property = elementIn(item);
            if (!property || !property->Elements.empty() || childNamed(properties, property->Name) != property)
                continue;
            Attributes(writing_.xml).text(property->Name, property->Value.empty() ? "none" : property->Value);
        }
    }

    void writeColumns(const RtfMath& properties) {
        std::string alignments;
        if (const RtfMath* columns = childNamed(properties, "mcs")) {
            for (const document::MathItem& item : columns->Elements) {
                if (const RtfMath* column = elementIn(item)) alignments += alignmentsOf(*column);
            }
        }
        Attributes(writing_.xml).text("columns", alignments).flag("touching", properties.Properties.ColumnGap == 0);
    }

    void writeAllArguments(const RtfMath& element) {
        for (const document::MathItem& item : element.Elements) {
            const RtfMath* child = elementIn(item);
            if (child && child->Name == "e") writeRow(child);
            if (child && child->Name == "mr") {
                writing_.xml += "<x:row>";
                writeAllArguments(*child);
                writing_.xml += "</x:row>";
            }
        }
    }

    void writeRow(const RtfMath* argument) {
        writing_.xml += "<x:row>";
        if (argument) writeContent(*argument);
        writing_.xml += "</x:row>";
    }

    void writeContent(const RtfMath& element) {
        for (const document::MathItem& item : element.Elements) {
            const RtfMath* child = elementIn(item);
            child ? writeElement(*child) : writeSigns(std::get<document::RtfChar>(item), element);
        }
    }

    void writeSigns(const document::RtfChar& signs, const RtfMath& run) {
        if (signs.Property->Hidden.isOn()) return;
        const RtfMath* properties = childNamed(run, "rPr");
        const document::RtfMathSpecProp& look = properties ? properties->Properties : run.Properties;
        writing_.tag("x:signs")
            .markup(writing_.textAttributes.difference(signs.Property, around_))
            .text("style", nameOf(document::mathStyles, look.Style))
            .text("alphabet", nameOf(document::mathScripts, look.Script))
            .flag("ordinary", look.NormalText.isOn() || isSwitchedOn(properties, "nor"))
            .beginContent();
        appendXml(writing_.xml, signs.Text);
        writing_.xml += "</x:signs>";
    }

    Writing& writing_;
    const CharFormat& around_;
};

std::string_view displayOf(const RtfMath& paragraph, const document::RtfMathProperty& settings) {
    const RtfMath* properties = childNamed(paragraph, "oMathParaPr");
    const document::Number own = properties ? properties->Properties.Justification : document::Number();
    const document::Number place = own.has_value() ? own : settings.DefaultJustification;
    return place == document::RtfMathSpecProp::Left    ? "start"
           : place == document::RtfMathSpecProp::Right ? "end"
                                                       : "center";
}

}  // namespace

void writeEquation(Writing& writing, const RtfMath& equation, const CharFormat& around) {
    EquationWriter writer(writing, around);
    const RtfMath* paragraph = equation.Name == "oMathPara" ? &equation : childNamed(equation, "oMathPara");
    if (!paragraph) return writer.write(equation, "");
    for (const document::MathItem& item : paragraph->Elements) {
        const RtfMath* line = elementIn(item);
        if (line && !line->Name.ends_with("Pr"))
            writer.write(*line, displayOf(*paragraph, writing.document.MathProperty));
    }
}

}  // namespace folioport::fo
