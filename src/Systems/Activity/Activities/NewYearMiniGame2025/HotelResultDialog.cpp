#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelResultDialog.h"

#include "engine/core/Text.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/UICommonButton.h"

HotelResultDialog::HotelResultDialog(NewYearController& hotel, const Value& data)
    : GameDialog(hotel, hotel.getUiPath("result"), {{"ignore_left_time", true}}),
      prize_(PrizeParcel::unwrap(data["prize"]))
{
    Value reply = data["reply"], candy = reply["catalog_piece"];
    for (int number = 1; number <= 3; ++number) {
        Node& card = root().need(format("cards.card_%d", number));
        Value result = reply["result_list"][number - 1];
        int tier = static_cast<int>(result[1].whole(3, 5).value_or(3));
        bool isCandy = number == 1 && candy;
        Rewards won = Rewards::described(result[2]);
        if (number == 2 && !result) won = prize_.rewards(); // which nobody has told one by one
        card.setVisible(isCandy || !won.empty());
        if (!card.isVisible()) continue;
        CommonRewardLayout::fill(card.need("items"), won, {.cell = {.size = 150}});
        if (isCandy)
            BoardKit::fitInto(
                card.need("items").add(std::make_shared<Sprite>(hotel.getCatalogPicture(
                    static_cast<int>(candy[1].integer()), static_cast<int>(candy[2].integer())))),
                150);
        card.need<Sprite>("stars").setPicture(hotel.getPicturePath(format("stars_%d.png", tier)));
        card.need("stars").setVisible(isCandy || result);
        hotel.createSpine(format("and_reward_light%d", tier - 2), card.need("light"));
        ActionTools::scaleShow(card, 0.18 * number, 0.25, [&hotel, &card, tier] {
            BoardKit::playSound(tier == 5 ? "level" : "hit");
            if (tier == 5) hotel.createSpine("shield_down", card);
        });
        if (tier == 5) setText("title", "WISH GRANTED!");
    }
    BackKey::taps(UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }}));
}

void HotelResultDialog::collect()
{
    root().need<Button>("collect_node.btn").setEnabled(false);
    prize_.flyFrom(root().need("cards"), [this] { hide(); }, {.chain = {.from = activityName}});
}
