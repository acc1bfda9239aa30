/*
 * Builds a message box from paragraphs and choices and fits its panel to them. `height_` is the
 * running height of the content: addText() and addButton() place their item below it and then add
 * to it, so the order of calls is the order from top to bottom. The panel can be sized only after
 * the last item.
 */
#include "src/UI/Dialog.h"

#include "src/UI/UICommonButton.h"

Dialog::Dialog(std::string_view title, const std::vector<Paragraph>& paragraphs, std::vector<Choice> choices)
    : CreatorNode("commontips/ui/message"), content_(root().need("content"))
{
    constexpr float kAbove = 84, kBelow = 30, kBetweenParagraphs = 24;
    root().need<Label>("title.label").setText(title);
    for (const auto& [heading, text] : paragraphs) {
        if (!heading.empty()) addText(heading, true);
        addText(text, false);
        height_ += kBetweenParagraphs;
    }
    // Without choices there would be no button, so one is added that has no callback and just
    // hides the dialog.
    if (choices.empty()) choices.push_back({"ok_btn", "OK", {}});
    for (const Choice& choice : choices) addButton(choice, &choice == &choices.front());

    Node& panel = root().need("bg");
    // A height of 300 needs 84 + 300 + 30 = 414; a panel of 350 grows by 64, and title and close
    // button move up by half, 32. The value is negative when the panel has to shrink.
    float grown = kAbove + height_ + kBelow - panel.height();
    panel.setSize({panel.width(), panel.height() + grown});
    for (const char* name : {"title", "default_close"}) {
        Node& top = root().need(name);
        top.setPosition(top.x(), top.y() + grown / 2);
    }
    content_.setPosition(0, panel.height() / 2 - kAbove);
}

void Dialog::addText(const std::string& text, bool isHeading)
{
    constexpr float kWidth = 560, kBelowHeading = 4;
    auto& label = content_.add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", isHeading ? 34 : 29));
    label.setName(isHeading ? "heading" : "text");
    label.setColor(Color::hex(isHeading ? 0xFFE08A : 0xFFFFFF));
    label.setOutline({20, 11, 46}, 3);
    label.setLineHeight(isHeading ? 46 : 37);
    label.setAlign(HAlign::Center, VAlign::Top);
    label.setBox({kWidth, 0});
    label.setText(text);
    // The height depends on the text, so it is read only after setText(). At a running height of
    // 100, a label 74 high is centred at -137.
    label.setPosition(0, -height_ - label.height() / 2);
    height_ += label.height() + (isHeading ? kBelowHeading : 0);
}

void Dialog::addButton(const Choice& choice, bool isMain)
{
    constexpr float kRow = 124;
    // The callback is copied, since `choice` belongs to a list that is gone when the button is
    // tapped.
    auto choose = [this, chosen = choice.chosen] {
        hide();
        if (chosen) chosen();
    };
    UICommonButton::create(content_, {.label_str = choice.caption,
                                      .touchFunc = choose,
                                      .btn_color = isMain ? "green" : "violet",
                                      .btn_pos = {0, -height_ - kRow / 2}})
        .setName(choice.name);
    height_ += kRow;
}
