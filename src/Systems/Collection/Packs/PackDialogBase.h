#pragma once

#include "src/UI/Popup/CreatorNode.h"

class Skeleton;

/// What the dialogs that open packs share: the dark stage above all other dialogs, the title, the pack, and
/// the dialogs of the completed sets, which come between the exit and the close callback.
class PackDialogBase : public CreatorNode {
public:
    void show(double delay = 0) override;

protected:
    PackDialogBase(std::string_view layout, const Value& params);

    /// Half a second after the opening, when the stage is dark.
    virtual void begin() = 0;
    void playShow() override {}
    void onShow() override;
    bool closesOnBack() const override { return false; }

    void showTitle();
    /// Notes the first of a list of set ids.
    void addCompletedSet(const Value& card_set_win);
    /// For onClose(). `left` runs after the exit, once the first completed set or the callback has its turn.
    void continueAfterExit(std::function<void()> left = {});
    /// Pushes UPDATE_MAIN when the opener asked for it, then ON_GET_NEW_CARD.
    void tellAlbum(bool hasNewCard, bool hasWild = false) const;

    /// Adds a pack at z 1 and 3 of the holder. Returns its front; null while its package is missing.
    static Skeleton* addPack(Node& holder, bool isGolden);
    /// Lets the holder's pack wait, or tears it open at once or when its entrance has ended.
    static void holdPack(Node& holder);
    static void tearPack(Node& holder, bool atOnce = false);
    static void playSound(std::string_view name);

    Node& title_;

private:
    bool needUpdateMain_;
    std::vector<int> cardSetWin_;
};
