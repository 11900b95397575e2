/*
 * Translates a Type 2 glyph program into a Type 1 one by running it. run() lets the reader gather
 * operands up to an operator, then enters a subroutine or has perform() pass the result to the
 * Type1CharString. Operands are read from the front through next_, while subroutine numbers come
 * off the back. The state ends all nested runs at once, both at the end of the glyph and on
 * failure.
 */
#include "graphics/fonts/postscript/convertCharString.h"

#include <cmath>
#include <utility>

#include "graphics/fonts/files/cff/CffReader.h"
#include "graphics/fonts/postscript/Type1CharString.h"

namespace folioport::graphics {
namespace {

/// Runs the program of one CFF glyph, and writes what it draws.
class CharStringConverter {
public:
    CharStringConverter(const CffIndex& globalSubroutines, const CffPrivateDict& dictionary)
        : globalSubroutines_(globalSubroutines), dictionary_(dictionary) {}

    std::optional<std::string> convert(std::string_view program) {
        run(program, 0);
        // A program may run out without "endchar". Leftover operands are cleared first, lest
        // endGlyph() take them for a width or an accented glyph.
        if (state_ == State::running) {
            values_.clear();
            endGlyph();
        }
        const bool isSound = state_ == State::ended && target_.size() <= longestGlyph;
        return isSound ? std::optional(target_.enciphered()) : std::nullopt;
    }

private:
    // clang-format off
    enum Operator {
        // Names without a number count on from the one before, so their order matters: vmoveto is
        // 4 and rrcurveto is 8.
        hstem = 1, vstem = 3, vmoveto, rlineto, hlineto, vlineto, rrcurveto, callsubr = 10, returnToCaller,
        endchar = 14, hstemhm = 18, hintmask, cntrmask, rmoveto, hmoveto, vstemhm, rcurveline, rlinecurve, vvcurveto,
        hhcurveto, callgsubr = 29, vhcurveto, hvcurveto, hflex = cffEscaped(34), flex, hflex1, flex1
    };
    // clang-format on
    enum class State { running, ended, failed };

    static constexpr int deepestCall = 10;
    static constexpr std::size_t longestGlyph = UINT16_MAX;  // in bytes, and in operators that are run

    void run(std::string_view program, int depth) {
        CffReader reader(program, CffReader::Mode::charString);
        while (state_ == State::running) {
            const std::optional<int> operation = reader.nextOperator(values_);
            // Leaves the state as running, so that the caller goes on behind its call.
            if (!operation || operation == returnToCaller) return;
            // Counts over the whole glyph, not per subroutine: nested calls can multiply a short
            // program into a huge one even within the permitted depth.
            if (++operatorCount_ > longestGlyph) {
                state_ = State::failed;
            } else if (operation == callsubr || operation == callgsubr) {
                call(operation == callsubr ? dictionary_.subroutines : globalSubroutines_, depth + 1);
            } else {
                perform(*operation, reader);
                // Calls skip this, because a subroutine may use operands that were pushed before
                // it was called.
                values_.clear();
                next_ = 0;
            }
        }
    }

    void call(const CffIndex& subroutines, int depth) {
        // Numbers are stored less a bias that depends on how many subroutines there are: with a
        // bias of 107, the operand -107 means the first.
        const auto subroutine = subroutines.indexItem(values_.pop() + subroutines.subroutineBias());
        if (depth > deepestCall) state_ = State::failed;
        // A missing subroutine is passed over. After a call that is too deep, run() returns at
        // once, since the state is no longer running.
        if (subroutine) run(*subroutine, depth);
    }

    void perform(int operation, CffReader& reader) {
        switch (operation) {
            case hstem: return writeStems(Type1CharString::horizontal);
            case vstem: return writeStems(Type1CharString::vertical);
            case hstemhm:
            // These stems are only counted, not written; the count gives the length of the masks
            // that follow.
            case vstemhm: return countStems();
            case hintmask:
            // Operands before a mask are further stems, so they must be counted before the mask is
            // measured. It has one bit for each stem: 9 stems take 2 bytes. Unless skipped, these
            // bytes would be read as operators.
            case cntrmask: countStems(); return reader.skip((stemCount_ + 7) / 8);
            // Reads by index, because the order in which two take() calls in one argument list run
            // is not fixed.
            case rmoveto: takeWidth(left() > 2); return target_.move(values_[next_], values_[next_ + 1]);
            case hmoveto: takeWidth(left() > 1); return target_.move(take(), 0);
            case vmoveto: takeWidth(left() > 1); return target_.move(0, take());
            case endchar: return endGlyph();
            default: return draw(operation);
        }
    }

    void draw(int operation) {
        switch (operation) {
            case rlineto: return lines(0);
            case hlineto:
            case vlineto: return turningLines(operation == hlineto);
            case rrcurveto: return curves();
            // The curves use up sixes, which leaves two operands for the line.
            case rcurveline: curves(); return lines(0);
            // The lines stop when six operands are left: ten give two lines and a curve.
            case rlinecurve: lines(6); return curves();
            case hhcurveto:
            case vvcurveto: return straightCurves(operation == hhcurveto);
            case hvcurveto:
            case vhcurveto: return turningCurves(operation == hvcurveto);
            // Twelve of the operands make two plain curves; the flex depth behind them is left
            // unused.
            case flex: return curves();
            case hflex:
            case hflex1:
            case flex1: return shortFlex(operation);
        }
    }

    /// The first of the operators that empty the stack may have the width before its own operands.
    void takeWidth(bool isThere) {
        // The operand is taken even if the width is already written, so that the others still line
        // up.
        const double own = isThere ? take() : 0;
        if (std::exchange(hasWidth_, true)) return;
        // A width in the program is a difference from the nominal one: -20 with a nominal 500
        // gives 480.
        target_.width(isThere ? dictionary_.nominalWidth + own : dictionary_.defaultWidth);
    }

    void countStems() {
        // Stems are pairs, so an odd count means that a width leads.
        takeWidth(left() % 2 != 0);
        stemCount_ += left() / 2;
    }

    void writeStems(Type1CharString::Stem kind) {
        countStems();
        // Each gap counts from the end of the stem before: 10 20 30 5 gives a stem at 10, 20
        // thick, and one at 60, 5 thick.
        for (double edge = 0; left() >= 2;) {
            const auto [gap, thickness] = take<2>();
            target_.stem(kind, edge + gap, thickness);
            edge += gap + thickness;
        }
    }

    void endGlyph() {
        // The end has no operands or the four of an accented glyph, so one or five include a
        // width.
        takeWidth(left() == 1 || left() == 5);
        state_ = State::ended;
        if (left() != 4) return target_.end();
        const auto [x, y, base, accent] = take<4>();
        target_.endAsAccented(x, y, base, accent);
    }

    void lines(int keptOperands) {
        while (left() >= 2 + keptOperands) {
            const auto [x, y] = take<2>();
            target_.line(x, y);
        }
    }

    void turningLines(bool isHorizontal) {
        for (; left() > 0; isHorizontal = !isHorizontal)
            isHorizontal ? target_.line(take(), 0) : target_.line(0, take());
    }

    void curves() {
        while (left() >= 6) {
            const auto [x1, y1, x2, y2, x3, y3] = take<6>();
            target_.curve(x1, y1, x2, y2, x3, y3);
        }
    }

    /// They end in the direction in which they begin; only the first may begin askew.
    void straightCurves(bool isHorizontal) {
        // An odd operand leads and bends only the first curve: for hhcurveto, 3 10 20 30 40 starts
        // with (10, 3) and ends with (40, 0).
        for (double askew = left() % 2 != 0 ? take() : 0; left() >= 4; askew = 0) {
            const auto [in, x, y, out] = take<4>();
            isHorizontal ? target_.curve(in, askew, x, y, out, 0) : target_.curve(askew, in, x, y, 0, out);
        }
    }

    /// Each turns by a right angle; only the last may end askew.
    void turningCurves(bool isHorizontal) {
        for (; left() >= 4; isHorizontal = !isHorizontal) {
            const auto [in, x, y, out] = take<4>();
            // One operand remains only after the last curve: of nine, the first curve leaves five
            // and the second leaves one.
            const double askew = left() == 1 ? take() : 0;
            isHorizontal ? target_.curve(in, 0, x, y, askew, out) : target_.curve(0, in, x, y, out, askew);
        }
    }

    /// Two curves that come back to the line on which they began.
    void shortFlex(int operation) {
        const CffOperands& v = values_;
        if (operation == hflex) {
            target_.curve(v[0], 0, v[1], v[2], v[3], 0);
            // The second curve undoes the height of the first, v[2], so the flex ends level with
            // its start.
            target_.curve(v[4], 0, v[5], -v[2], v[6], 0);
        } else if (operation == hflex1) {
            target_.curve(v[0], v[1], v[2], v[3], v[4], 0);
            target_.curve(v[5], 0, v[6], v[7], v[8], -(v[1] + v[3] + v[7]));
        } else {
            const double x = v[0] + v[2] + v[4] + v[6] + v[8], y = v[1] + v[3] + v[5] + v[7] + v[9];
            // The last operand goes along the longer way, measured over the first five points; the
            // other coordinate returns to its start. A tie counts as vertical.
            const bool isHorizontal = std::abs(x) > std::abs(y);
            target_.curve(v[0], v[1], v[2], v[3], v[4], v[5]);
            target_.curve(v[6], v[7], v[8], v[9], isHorizontal ? v[10] : -x, isHorizontal ? -y : v[10]);
        }
    }

    int left() const { return values_.count() - next_; }
    double take() { return values_[next_++]; }
    template <std::size_t count>
    std::array<double, count> take() {
        std::array<double, count> taken;
        for (double& value : taken) value = take();
        return taken;
    }

    const CffIndex& globalSubroutines_;
    const CffPrivateDict& dictionary_;
    Type1CharString target_;
    CffOperands values_;
    int next_ = 0;  // of the values
    State state_ = State::running;
    bool hasWidth_ = false;
    int stemCount_ = 0;
    std::size_t operatorCount_ = 0;
};

}  // namespace

std::optional<std::string> convertCharString(const CFontFileType1C& font, int glyph) {
    const auto program = font.charStrings().indexItem(glyph);
    // Returns before the dictionary is looked up, since CidGlyphData also asks for noCffGlyph.
    if (!program) return std::nullopt;
    const CffPrivateDict& dictionary = font.privateDictionaries()[font.dictionaryOf(glyph)];
    return CharStringConverter(font.globalSubroutines(), dictionary).convert(*program);
}

}  // namespace folioport::graphics
