#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// The banners beside the reels that tell about the game, one set in the base game, one for each kind of free
/// games.
class TipBanners : public SceneryPart {
public:
    explicit TipBanners(const SceneryHost& host);

    /// `free_game` is the server's record.
    void setFreeSceneShowState(bool animated, const Value& free_game);
    void setFreeSceneHideState();

private:
    struct Set {
        Node& holder;
        std::vector<std::string> banners = {};
    };
    /// Shows the set's banners in turn, starting at `shown`.
    void rotate(Set& set, size_t shown = 0);

    Set base_, free_;
};

} // namespace grimvale
