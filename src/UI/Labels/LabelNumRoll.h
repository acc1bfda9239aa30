#pragma once

#include "engine/text/Label.h"
#include "src/Common/Once.h"
#include "src/UI/Labels/RollingNumber.h"

#include <optional>

/// Lets a label count to a new number instead of jumping there:
///
///     LabelNumRoll::of(coins_label).nrStartRoll({}, 12500, 1);
///
/// To keep the label within a width, use Label::shrinkToWidth.
class LabelNumRoll : public NumberRoll {
public:
    using Parser = std::function<std::string(double)>;
    using Observer = std::function<void(double)>;

    /// Returns the label's LabelNumRoll, attaching one if needed.
    static LabelNumRoll& of(Label& label);

    /// Changes no text. Without a parser, numbers are written in full, and in short from 100 million on.
    void nrInit(double beginNum = 0, int secFrame = 25, Parser parser = {}, Observer valueFunc = {});
    /// Rolls to `endNum` in about `playDur` seconds, from `beginNum` or from what is shown. While a roll runs
    /// it takes the new target, but keeps its observer and the callback of its start; the new one is dropped.
    void nrStartRoll(std::optional<double> beginNum, double endNum, double playDur, Once<> rollEnd = {},
                     Observer valueFunc = {});
    /// Ends the roll where it is, or at its target, without calling its callback.
    void nrStopRoll();
    void nrOverRoll();
    void nrSetCurValue(double value);
    void setParser(Parser parser) { nrParserFunc = std::move(parser); }

    double nrCurValue() const { return number_.value; }
    double nrEndNum() const { return number_.end; }

private:
    void tick() override;
    void show(double value);

    RollingNumber number_;
    Parser nrParserFunc;
    Observer nrValueFunc, observer_; // of all changes, and of the roll that runs
    Once<> rollEnd_;
};
