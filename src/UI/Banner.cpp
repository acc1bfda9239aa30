#include "src/UI/Banner.h"

#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

constexpr float kWidest = 640, kHalfHeight = 56;
constexpr float kBelowTop = 116; // leaves the coins above it and the game below it in sight
constexpr double kStay = 2.6, kMove = 0.25;

float placeBelowTop()
{
    auto dialogs = PopupController::getInstance().openDialogs();
    if (dialogs.empty()) return kBelowTop;
    auto header = static_cast<float>(dialogs.back()->marks()[Banner::kHeaderHeight].number());
    return std::max(kBelowTop, header + kHalfHeight);
}

} // namespace

void Banner::show(std::string_view message)
{
    Scene& overlay = Stage::shared().overlay();
    if (Node* before = overlay.find("banner")) before->removeFromParent();
    overlay.add(std::make_shared<Banner>(message));
}

Banner::Banner(std::string_view message)
{
    setName("banner");
    CreatorUITools::getInstance().createUi("commonUi/ui/banner_node", *this);
    auto& desc = need<Label>("desc");
    desc.shrinkToWidth(kWidest);
    desc.setText(message);
    setPosition(Screen::width() / 2, Screen::height() - placeBelowTop());
    setScale(0.6f);
    setOpacity(0);
    run(together(fadeIn(kMove), eased(ease::backOut, scaleTo(kMove, 1))));
    run(sequence(delay(kStay), fadeOut(kMove), removeSelf()));
}
