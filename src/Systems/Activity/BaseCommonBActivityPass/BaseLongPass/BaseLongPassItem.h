#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassControl.h"

class BaseLongPassDialog;

/// A row of a long pass's list: a level with its reward and its button, or the endless row above them all.
class BaseLongPassItem : public Node {
public:
    struct Data {
        enum class Kind { Normal, Final, Endless };

        Kind kind = Kind::Normal;
        int index = 0, curLevel = 0;
        double price = 0; // in tokens; 0 for a level that `goods` sells. On the endless row, of a conversion
        Value prize, goods;
    };

    BaseLongPassItem(Data data, BaseLongPassDialog& dialog, BaseLongPassControl& passCtl);

    /// Takes the pass's new level.
    void refreshLongPassItem(Data data);
    /// The room that it needs in the list.
    float rowHeight() const;

private:
    bool isEndless() const { return data_.kind == Data::Kind::Endless; }
    bool isBought() const { return !isEndless() && data_.curLevel >= data_.index; }
    bool isLocked() const { return data_.curLevel + 1 < data_.index; }
    void initBackground();
    void initReward();
    void initEndless();
    void initPurchaseButton();
    void refreshNodeView();

    void onClickPurchaseBtn();
    void buyForTokens();
    void buyForMoney();
    void onCollectHolidaySale(const Prize& prize);
    /// Flies the level's points into the bar, then refreshes the dialog.
    void showPoints(const Value& reply, const Once<>& done = {});

    Data data_;
    BaseLongPassDialog& dialog_; // owns the row
    BaseLongPassControl& ctl;
    Node& root_;
    bool hasPoints_ = false;
    Rewards benefits_; // what the row itself does not show
};
