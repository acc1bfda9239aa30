#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelDetectiveDialog.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "rules/NewYearMiniGame2025/WishHotel.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearController.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// Only the narrowest bounds are named.
std::string wordsOfClues(const Value& clues)
{
    std::string facts, bounds;
    std::optional<int64_t> above, below;
    for (const Value& clue : clues.list()) {
        int64_t number = clue[2].integer();
        if (clue[1] == "above") above = std::max(number, above.value_or(number));
        if (clue[1] == "below") below = std::min(number, below.value_or(number));
        if (clue[1] == "odd" || clue[1] == "even") facts += "Its number is " + clue[1].text() + ".\n";
        if (clue[1] == "multiple") facts += "It can be divided by " + std::to_string(number) + ".\n";
        if (clue[1] == "no_multiple") facts += "It cannot be divided by " + std::to_string(number) + ".\n";
    }
    if (above) bounds = "above " + std::to_string(*above);
    if (below) bounds += (above ? " and below " : "below ") + std::to_string(*below);
    return facts + (bounds.empty() ? "Where is the jewel?" : "It is " + bounds + ".");
}

} // namespace

HotelDetectiveDialog::HotelDetectiveDialog(NewYearController& played, const Value&)
    : HotelRoomDialog(played, "detective", "game_bgm")
{
}

bool HotelDetectiveDialog::isUnderWay() const
{
    const char* doorGame = hotel.getUnfinishedDoorGame();
    return doorGame && std::string_view(doorGame) == "MATH_DIALOG";
}

void HotelDetectiveDialog::showState()
{
    constexpr int kColumns = 3;
    constexpr Vec2 kPitch{196, -172};
    Value state = hotel.state();
    Node& cases = root().need("cases");
    cases.removeAllChildren();
    int misses = 0;
    for (int pos = 1; pos <= WishHotel::kSuitcases && state["box"][pos]; ++pos) {
        Node& suitcase = cases.add(CreatorUITools::getInstance().createUi(hotel.getUiPath("suitcase")));
        suitcase.setName("case_" + std::to_string(pos));
        suitcase.setPosition(kPitch.x * static_cast<float>((pos - 1) % kColumns - 1),
                             kPitch.y * static_cast<float>((pos - 1) / kColumns - 1));
        suitcase.need<Label>("number").setText(state["box"][pos][1].toText());
        auto& button = suitcase.need<Button>("btn");
        button.setPressedNode(suitcase);
        button.onClick([this, pos] { pick(pos); });
        if (state["box"][pos][2] == 0) continue;
        ++misses;
        button.setVisible(false);
        suitcase.need("picture").setGrey(true);
        suitcase.setOpacity(110);
    }
    setText("clues.text", wordsOfClues(state["ans"]));
    Value prizes = state["case_prizes"];
    root().need("prize").setVisible(!prizes.empty());
    showPrize(root().need("prize"), prizes[std::min(misses + 1, static_cast<int>(prizes.length()))]);
}

void HotelDetectiveDialog::showAfterFunc()
{
    if (isBusy() || !hotel.isFirstShowMathDialog()) return;
    hotel.updateShowMathEndTs();
    guide(root().need("clues"),
          "A jewel is missing! Read the clues: the fewer cases you open, the more you win.");
}

void HotelDetectiveDialog::pick(int pos)
{
    if (isBusy()) return;
    Node& suitcase = root().need("cases.case_" + std::to_string(pos));
    suitcase.run(forever(sequence(rotateTo(0.06, 5), rotateTo(0.06, -5))));
    hotel.sendPlayDetective({{"pos", pos}},
                            awaitMove([this, &suitcase](const Prize& prize) { openCase(suitcase, prize); }));
}

void HotelDetectiveDialog::openCase(Node& suitcase, const Prize& prize)
{
    suitcase.stopAll();
    suitcase.setRotation(0);
    BoardKit::pulse(suitcase);
    if (isUnderWay()) {
        BoardKit::playSound("miss");
        suitcase.run(fadeTo(0.3, 110));
        hotel.createSpine("accept_num_math", root().need("clues"));
        return run(sequence(delay(0.35), call([this] { settle(); })));
    }
    BoardKit::playSound("win");
    suitcase.bringToFront();
    suitcase.need("number").setVisible(false);
    suitcase.need<Sprite>("picture").setPicture(hotel.getPicturePath("jewel.png"));
    hotel.createSpine("math_box", suitcase);
    leaveFor("MATH_SUCCESS_DIALOG", "CASE SOLVED!", prize, suitcase);
}
