#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"

#include "engine/draw/Sprite.h"
#include "src/Common/FONTS.h"
#include "src/UI/ActionTools.h"
#include "src/UI/UICommonButton.h"

std::shared_ptr<CreatorNode> GameNoticeDialog::replay(MiniGameController& played, const Value&)
{
    return std::make_shared<GameNoticeDialog>(
        played, Notice{"WELL DONE!",
                       played.getPicturePath("hero.png"),
                       "You have finished all levels. A new round has new prizes!",
                       {"PLAY AGAIN", "again"}});
}

std::shared_ptr<CreatorNode> GameNoticeDialog::outOfTokens(MiniGameController& played, const Value&)
{
    Notice notice{"OUT OF TOKENS", played.getIconPath(), BoardKit::tokenSource(played), {"GO SPIN", "spin"}};
    if (played.hasDialog("CHIPS_BUY_TOKEN_DIALOG")) notice.other = {"USE CHIPS", "chips"};
    return std::make_shared<GameNoticeDialog>(played, notice);
}

std::shared_ptr<CreatorNode> GameNoticeDialog::tokensBought(MiniGameController& played, const Value& data)
{
    std::string text = "You have got " + FONTS::format(data["token"].number(), true) + " tokens";
    if (data["booster"].number() > 0) text += " and " + data["booster"].toText() + " boosters";
    return std::make_shared<GameNoticeDialog>(
        played, Notice{"THANK YOU!", played.getIconPath(), text + ".", {"PLAY", "play"}});
}

GameNoticeDialog::GameNoticeDialog(MiniGameController& played, const Notice& notice)
    : GameDialog(played, "game_boards/ui/notice", {})
{
    setResult("later");
    setText("title", notice.title);
    setText("text", notice.text);
    root().need<Sprite>("picture").setPicture(notice.picture);
    ActionTools::respirationNode(BoardKit::fitInto(root().need("picture"), 260));
    auto addButton = [this](const char* holder, Answer answer, const char* colour, float x, double size) {
        auto tapped = [this, answer] {
            setResult(answer.result);
            hide();
        };
        UICommonButton::create(root().need(holder),
                               {answer.caption, tapped, size, colour, {x, 0}, false, x >= 0});
    };
    if (!notice.other.caption) {
        addButton("main_node", notice.main, "green", 0, 1);
        return;
    }
    addButton("other_node", notice.other, "violet", -145, 2);
    addButton("main_node", notice.main, "green", 145, 2);
}
