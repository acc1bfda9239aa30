#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Collection/CollectionAlbum.h"

/// The view of one card, centred on its position: frame and name, and for an owned card also the picture, its
/// stars, the "new" tag, a shine and the number of spare copies. Its tap area is `btn`.
class CollectionCardItem : public Node {
public:
    using CardState = CollectionAlbum::CardState;
    static constexpr Size kSize{160, 216};

    struct Options {
        int set_idx = 1, card_idx = 1;
        std::optional<CardState> state = {}; // overrides the album, and counts as already seen
        std::string from = "";               // "set": a newly won card does not shine by itself
        bool is_new = false, use_shiny = false;
        bool forbidden_new = false, forbidden_shiny = false;
        bool show_dump = false; // the badge with the spare copies
        bool enable_btn = false, hide_btn = false;
        std::function<void()> click_func = {}; // in place of opening the card's detail
        Handle<Node> parent = {};              // the owning dialog; taps are ignored while it closes
        /// Gets false before the card's detail opens, and true afterwards if `parent` still exists.
        std::function<void(bool)> setAllowClick = {};
    };

    explicit CollectionCardItem(Options options);

    CardInfo card() const { return {options_.set_idx, options_.card_idx}; }
    bool isOwned() const { return isOwned_; }
    void updateDumpStr();
    /// Plays the shine once, after a moment.
    void createShiny();
    /// Adds the shine as a loop. Null while its package is missing.
    class Skeleton* addShine();

private:
    void showFrame();
    void showPicture();
    void showStars();
    void showNewTag();
    void onClickBtn();

    Options options_;
    bool isOwned_;
};
