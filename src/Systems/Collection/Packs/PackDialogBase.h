#pragma once

#include "src/Systems/Collection/Cards/CollectionRewardDialog.h"

class Skeleton;

/// What the dialogs that open packs share: the title, the pack, and the news for the album.
class PackDialogBase : public CollectionRewardDialog {
protected:
    PackDialogBase(std::string_view layout, const Value& params);

    /// Half a second after the opening, when the stage is dark.
    virtual void begin() = 0;
    void playShow() override {}
    void onShow() override;

    void showTitle();
    /// Pushes UPDATE_MAIN when the opener asked for it, then ON_GET_NEW_CARD.
    void tellAlbum(bool hasNewCard, bool hasWild = false) const;

    /// Adds a pack at z 1 and 3 of the holder. Returns its front; null while its package is missing.
    static Skeleton* addPack(Node& holder, bool isGolden);
    /// Lets the holder's pack wait, or tears it open at once or when its entrance has ended.
    static void holdPack(Node& holder);
    static void tearPack(Node& holder, bool atOnce = false);

    Node& title_;

private:
    bool needUpdateMain_;
};
