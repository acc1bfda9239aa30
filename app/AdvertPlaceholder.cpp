#include "app/AdvertPlaceholder.h"

#include "engine/draw/ColorLayer.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupAnimation.h"

#include <cmath>

void showAdvertPlaceholder(AdvertSimulator::Ended ended)
{
    constexpr int kAboveAll = 1000, kSeconds = 5;
    Node& view = Stage::shared().overlay().add(std::make_shared<Node>(), kAboveAll);
    view.setName("advert");
    OnScreen::on(Layer::Cover, view); // until it has faded
    view.setPosition(Screen::center());
    auto& cover = view.add(std::make_shared<ColorLayer>(Color{14, 16, 28}, Size{4000, 4000}, 255));
    cover.setTouch(*PopupAnimation::touchShield()->touch());
    Node& root = view.add(CreatorUITools::getInstance().createUi("advantisement/ad_common/ui/placeholder"))
                     .need("root");
    ActionTools::respirationNode(root.need("screen"));

    auto& bar = root.need<SpriteBar>("bar");
    auto& status = root.need<Label>("status");
    auto count = [&status](double percent) {
        // Rounded up, so the text counts 5, 4, 3 and so on: at 50 percent 2.5 seconds are left and
        // it says 3. Zero comes only at 100 percent, together with the reward.
        auto left = static_cast<int>(std::ceil(kSeconds * (1 - percent / 100)));
        status.setText(left > 0 ? "Reward in " + std::to_string(left) : "Reward earned!");
    };
    count(0);
    bar.setPercentage(0);
    bar.progressTo(
        kSeconds, 100,
        [&root] {
            root.need<Label>("hint").setText("Close the advert to get it.");
            ActionTools::respirationNode(root.need("close_advert"));
        },
        count);

    auto close = [&view, &bar, ended] {
        // The view lives on for the 0.15 seconds of its fade. Without the mark, a second tap in
        // that time would call `ended` again.
        if (view.marks()["isLeaving"]) return;
        view.mark("isLeaving", true);
        view.run(sequence(fadeOut(0.15), removeSelf()));
        ended(bar.getPercentage() < 100 ? AdvertSimulator::Outcome::Cancel
                                        : AdvertSimulator::Outcome::Succeed);
    };
    root.need<Button>("close_advert").onClick(close);
    BackKey::listen(view, close);
}
