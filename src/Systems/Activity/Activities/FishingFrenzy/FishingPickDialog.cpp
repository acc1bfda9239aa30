/*
 * Lays out closed shells, sends the number of the tapped one to the server and opens it with the
 * prizes of the reply. A refusal just closes the dialog; otherwise the other shells open after a
 * pause, and COLLECT lets the prizes fly before the dialog hides. Shells are found again by their
 * node names, so the names given in the constructor must match those looked up later.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingPickDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyController.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingPrizeDialog.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/ActionTools.h"
#include "src/UI/UICommonButton.h"

FishingPickDialog::FishingPickDialog(FishingFrenzyController& played)
    : GameDialog(played, "game_boards/ui/prize", {}), game_(played)
{
    constexpr int kPerLine = 3, kMostShells = 9;
    constexpr float kPitch = 190;
    setText("title", "PICK A SHELL");
    for (const char* unused : {"hero", "bg"}) root().need(unused).setVisible(false);
    shells_ = game_.getChestData()["shells"].place(kMostShells).value_or(1);
    if (shells_ <= kPerLine) root().need("rays").setPosition(0, 30);
    for (int shell = 1; shell <= shells_; ++shell) {
        int line = (shell - 1) / kPerLine, inLine = std::min(kPerLine, shells_ - line * kPerLine);
        float place = static_cast<float>((shell - 1) % kPerLine) - static_cast<float>(inLine - 1) / 2;
        Node& holder = root().add(std::make_shared<Node>());
        holder.setName(format("shell_%d", shell));
        holder.setPosition(kPitch * place, (shells_ > kPerLine ? 130 : 30) - 200 * static_cast<float>(line));
        auto& picture = holder.add(std::make_shared<Button>());
        picture.setPictures(game.getPicturePath("shell.png"));
        picture.setName("btn");
        BoardKit::fitInto(picture, 170);
        picture.onClick([this, shell] { pick(shell); });
        ActionTools::respirationNode(holder);
    }
}

void FishingPickDialog::pick(int shell)
{
    // The flag is never cleared, so only the first tap on any shell sends a request.
    if (std::exchange(isPicked_, true)) return;
    BoardKit::playSound("pick");
    // The state is copied before the request goes out, because showPrizes() needs the old charges
    // to subtract. The handle covers an answer that comes after the dialog is gone.
    auto ended = [self = Handle<Node>(*this), this, shell,
                  before = game_.state().deepCopy()](const Prize& prize) {
        if (!self || isHiding()) return;
        prize.isRefused() ? hide() : showPrizes(prize, shell, before);
    };
    game_.sendCollectChest(shell, {ended, [ended] { ended({}); }});
}

void FishingPickDialog::showPrizes(const Prize& prize, int picked, const Value& before)
{
    constexpr double kOthersAfter = 0.7;
    Value charges = Value::table();
    // Won charges are the difference between the two states: 2 before and 5 now gives 3. They are
    // added to the reply's rewards so that the picked shell shows both.
    for (const char* charge : {"act_wild", "act_wild_2"})
        charges.set(charge, game_.state()[charge].number() - before[charge].number());
    Rewards won = prize.rewards();
    for (const Reward& charge : FishingPrizeDialog::described(charges)) won.add(charge);
    open(picked, won, true);
    run(sequence(delay(kOthersAfter), call([this, shells = prize.reply()["shells"], picked] {
                     // The picked shell is already open, and one that the reply does not list
                     // stays closed.
                     for (int shell = 1; shell <= shells_; ++shell)
                         if (shell != picked && shells.has(shell))
                             open(shell, FishingPrizeDialog::described(shells[shell]), false);
                 })));
    UICommonButton::create(root().need("collect_node"),
                           {"COLLECT", [this, prize, picked] {
                                // A second tap would start the flight again, as the dialog hides
                                // only when the first has ended.
                                root().need<Button>("collect_node.btn").setEnabled(false);
                                prize.flyFrom(root().need(format("shell_%d", picked)), [this] { hide(); });
                            }});
}

void FishingPickDialog::open(int shell, const Rewards& content, bool isPicked)
{
    Node& holder = root().need(format("shell_%d", shell));
    // The shell still breathes from the constructor, so that must stop before the scale is reset.
    // Removing the children also removes the button, so an open shell takes no taps.
    holder.stopAll();
    holder.setScale(1);
    holder.removeAllChildren();
    BoardKit::fitInto(holder.add(std::make_shared<Sprite>(game.getPicturePath("shell_open.png"))), 170);
    Node& rewards = holder.add(std::make_shared<Node>());
    rewards.setName("content");
    CommonRewardLayout::fill(rewards, content, {.cell = {.size = 110}});
    if (!isPicked) return holder.setOpacity(130);
    BoardKit::playSound("win");
    ActionTools::scaleShow(rewards);
}
