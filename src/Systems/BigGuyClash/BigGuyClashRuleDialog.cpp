#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Explains the clash in three steps. A tap anywhere closes it.
class BigGuyClashRuleDialog : public CreatorNode {
public:
    BigGuyClashRuleDialog() : CreatorNode("big_guy_clash/ui/rule_dialog")
    {
        auto& clash = BigGuyClashControl::getInstance();
        double bet = BigGuyClashControl::shownBet(clash.getBoostBet().lower);
        root().need<Label>("item1.item_1.bet_lbl").setText(FONTS::formatByExactLength(bet, 4, {}, false));
        for (const char* item : {"item2.item_2", "item3.item_3"})
            for (int type : {1, 2})
                root()
                    .need(item)
                    .need("type" + std::to_string(type))
                    .setVisible(type == clash.getChallengeType());
        onClick("root.btn_close", [this] { hide(); }).setFeedback(Button::Feedback::None);
    }

protected:
    void onShow() override
    {
        std::vector<Node*> nodes;
        for (const char* name :
             {"sprt3", "item1", "sprt26", "item2", "sprt27", "item3", "tap_to_close", "btn_close"})
            nodes.push_back(&root().need(name));
        ActionTools::popupSuccessively(nodes, 0, 0.1);
    }
};

const Popup<BigGuyClashRuleDialog> clashRulePopup(BigGuyClashControl::RULE_DIALOG,
                                                  {BigGuyClashControl::kPackage});

} // namespace
