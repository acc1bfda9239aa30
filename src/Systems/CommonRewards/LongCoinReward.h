#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

#include <optional>

/// A row for an amount of coins that may be long: coin, amount and a plus sign. Its parts shrink together to
/// keep within a height and a width. It lies around the node's origin, whose size is that of the row.
class LongCoinReward : public Node {
public:
    struct Options {
        double coins = 0, cash = 0; // cash counts where there are no coins
        std::optional<float> maxLabelHeight = {}, maxWidth = {};
        bool hidePlus = false;
    };
    explicit LongCoinReward(const Options& options);

    /// An amount that is not above 0 hides the row. Limits that are not given stay as they were.
    void setCoinValue(const Options& options);
    void setLayoutMaxWidth(float maxWidth);
    /// Holds from the next value on.
    void setLayoutMaxHeight(float maxLabelHeight) { maxLabelHeight_ = maxLabelHeight; }

    static double resolveCoins(const Options& options);

private:
    float calcFitScale() const;
    void applyFitScale(float scale);
    void updateLayout();
    void fitMaxWidth();

    Sprite& coin_;
    Label &label_, &plus_;
    std::optional<float> maxLabelHeight_, maxWidth_;
    double coins_ = 0;
    float fitScale_ = 1;
};
