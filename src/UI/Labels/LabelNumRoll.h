#pragma once

#include "engine/text/Label.h"
#include "src/UI/Labels/NumberRoll.h"
#include "src/UI/Labels/RollingNumber.h"

#include <optional>

/// Lets a label count to a new number instead of jumping there:
///
///     LabelNumRoll::of(coins_label).nrStartRoll({}, 12500, 1);
///
/// LabelNumRoll2 rolls two numbers; LabelNumRoll3 also scales the label to a width.
class LabelNumRoll : public NumberRoll {
public:
    using Parser = std::function<std::string(double)>;
    using Observer = std::function<void(double)>;

    /// Returns the label's LabelNumRoll, attaching one if needed.
    static LabelNumRoll& of(Label& label);

    /// Changes no text. The default parser is FONTS::dealValueToRetString.
    void nrInit(double beginNum = 0, int secFrame = 25, Parser parser = {}, Observer valueFunc = {});
    /// Rolls to `endNum` in about `playDur` seconds, from `beginNum` or from what is shown. While a roll runs
    /// it takes the new target, but keeps its observer and the callback of its start; the new one is dropped.
    void nrStartRoll(std::optional<double> beginNum, double endNum, double playDur, Once<> rollEnd = {},
                     Observer valueFunc = {});
    /// Ends the roll and shows its target, without calling its callback. The current value stays behind.
    void nrOverRoll();
    /// Shows the value at once; a running roll ends at its next tick. `parser` is used for this call only.
    virtual void nrSetCurValue(double value, const Parser& parser = {});
    void setParser(Parser parser) { nrParserFunc = std::move(parser); }

    double nrCurValue() const { return number_.value; }
    double nrEndNum() const { return number_.end; }

private:
    void show(double value);

    RollingNumber number_;
    Parser nrParserFunc;
    Observer nrValueFunc;
};
