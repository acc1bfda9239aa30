#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

/// A picture, a sentence and one or two buttons. Its result names the button that was tapped, or is "later".
class GameNoticeDialog : public GameDialog {
public:
    struct Answer {
        const char* caption = nullptr;
        std::string result = {};
    };
    struct Notice {
        std::string title, picture, text;
        Answer main, other = {};
    };

    /// "again" or "later"
    static std::shared_ptr<CreatorNode> replay(MiniGameController& played, const Value& data);
    /// "spin", "chips" or "later"
    static std::shared_ptr<CreatorNode> outOfTokens(MiniGameController& played, const Value& data);
    /// `data` is the offer.
    static std::shared_ptr<CreatorNode> tokensBought(MiniGameController& played, const Value& data);

    /// The pieces of the catalogue's set `data.set`, large. They count as seen.
    static std::shared_ptr<CreatorNode> catalogPage(MiniGameController& played, const Value& data);

    GameNoticeDialog(MiniGameController& played, const Notice& notice);
};
