/*
 * Builds a popup with a button for each gift of the theme, in two columns, and a close button
 * below them. A tap sends the gift's name to the server as a wish and leaves the popup open. Only
 * the success event sets the result to true and hides it; CLOSE hides it without setting a result.
 */
#include "src/Themes/Test/ThemeTestGiftsDialog.h"

#ifdef VEXA_QA

#include "engine/draw/ColorLayer.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Network/Socket.h"
#include "src/SlotGameTheme/Config/SlotCommands.h"
#include "src/Themes/Test/ThemeTestGiftsConfig.h"
#include "src/UI/UICommonButton.h"

ThemeTestGiftsDialog::ThemeTestGiftsDialog(int themeid) : CreatorNode("", "theme_test_gifts")
{
    constexpr float kRow = 96, kWidth = 640;
    const auto& gifts = ThemeTestGiftsConfig::gifts(themeid);
    // Rows of two, rounded up, and one more for CLOSE: 11 gifts give (11 + 1) / 2 + 1 = 7 rows, so
    // 7 * 96 + 40 = 712.
    float height = kRow * static_cast<float>((gifts.size() + 1) / 2 + 1) + 40;
    root().add(std::make_shared<ColorLayer>(Color{58, 26, 110}, Size{kWidth, height}, 240));
    float y = (height - kRow) / 2 - 20;
    size_t place = 0;
    for (const auto& gift : gifts) {
        auto ask = [name = gift.name] {
            Socket::getInstance().send(SlotCommands::THEME_CHEAT, {{"wish", name}});
        };
        bool isLeft = place++ % 2 == 0;
        auto& button = UICommonButton::create(root(), {.label_str = gift.title,
                                                       .touchFunc = ask,
                                                       .btn_size = 2,
                                                       .btn_color = "violet",
                                                       .btn_pos = {isLeft ? -kWidth / 4 : kWidth / 4, y}});
        button.setName(gift.name);
        // A row is full after its right button, so y moves down at every second gift.
        if (!isLeft) y -= kRow;
    }
    UICommonButton::create(root(), {.label_str = "CLOSE",
                                    .touchFunc = [this] { hide(); },
                                    .btn_size = 2,
                                    .btn_pos = {0, (kRow - height) / 2 + 10}});
    auto granted = [this](const Value&) {
        setResult(true);
        hide();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::THEME::ON_CHEAT_SUCCESS, granted, *this);
}

#endif
