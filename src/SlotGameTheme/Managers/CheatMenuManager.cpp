/*
 * Adds a button to the top layer when the theme is entered, and opens the gift dialog from it. The
 * button is hidden and disabled while the dialog is open and comes back when it closes; if
 * something was granted, a short tip appears. giftsBtn_ is the state that ties these steps
 * together, and as a handle it does not keep the button alive.
 */
#include "src/SlotGameTheme/Managers/CheatMenuManager.h"

#ifdef VEXA_QA

#include "engine/draw/NineSlice.h"
#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "src/Config/Config.h"
#include "src/Ports/HeaderFooter.h"
#include "src/Themes/Test/ThemeTestGiftsConfig.h"
#include "src/Themes/Test/ThemeTestGiftsDialog.h"

BaseThemeModule::EventMap CheatMenuManager::getBaseEventMap()
{
    return {on(SlotCommonEvents::ON_ENTER_THEME, &CheatMenuManager::setTestButton)};
}

void CheatMenuManager::setTestButton()
{
    int themeid = slotDataManager.getThemeId();
    // Needs the package flag, an open configuration and at least one gift for this theme;
    // otherwise no button is made.
    bool canTest = Config::ZRV_PACKAGE_ENABLED && ThemeTestGiftsConfig::isOpen &&
                   !ThemeTestGiftsConfig::gifts(themeid).empty();
    Node* layer = slotUIManager.footerHeaderTopLayer.get();
    if (!canTest || !layer) return;
    const char* picture = "commonButtons/btn_images/small_round_green.png";
    auto& button = layer->add(std::make_shared<Button>());
    button.setName("gaff_tool");
    button.setPictures(picture, picture, picture);
    button.setInsets({});
    button.setSize({220, 60});
    // The 220 by 60 button is thereby drawn about 121 by 48.
    button.setScale(0.55f, 0.8f);
    float footer = Ports::HeaderFooter::getThemeAdaptInfo().value_or(Ports::HeaderFooter::FreeBand{}).bottom;
    // Counted from the middle of the screen: 60 in from the left edge and 40 below the upper edge
    // of the footer. A screen of 1000 by 600 with a footer of 100 gives -440 and -240.
    button.setPosition({60 - Screen::width() / 2, footer - Screen::height() / 2 - 40});
    auto& title = button.add(std::make_shared<Label>("commonfonts/common_btn_fnt.fnt", 34.f));
    title.setAlign(HAlign::Center, VAlign::Center);
    title.setText("Gaff Tool");
    // Half of 220 by 60, the middle of the unscaled button.
    title.setPosition(110, 30);
    button.onClick([this] { openDialog(); });
    giftsBtn_ = button;
}

void CheatMenuManager::openDialog()
{
    giftsBtn_->setEnabled(false);
    giftsBtn_->setVisible(false);
    auto dialog = std::make_shared<ThemeTestGiftsDialog>(slotDataManager.getThemeId());
    // The theme may be left while the dialog is open, so both the manager and the button are
    // tested before use.
    dialog->onClosed(Once<Value>([self = Handle<CheatMenuManager>(*this)](const Value& isGranted) {
        if (!self || !self->giftsBtn_) return;
        self->giftsBtn_->setEnabled(true);
        self->giftsBtn_->setVisible(true);
        if (isGranted) self->ShowTestSuccessTip();
    }));
    dialog->show();
}

void CheatMenuManager::ShowTestSuccessTip() const
{
    auto& tip = slotUIManager.footerHeaderTopLayer->add(std::make_shared<Node>());
    auto& panel = tip.add(std::make_shared<NineSlice>("commonImages/common_popup_bg.png"));
    panel.setSize({900, 360});
    panel.setScale(0.5f);
    auto& words = tip.add(std::make_shared<Label>("commonfonts/ziti18.ttf", 75.f));
    words.setText("Success");
    tip.setScale(0);
    // Grows, stays and shrinks within 1.1 seconds, then removes itself, so nobody has to keep
    // track of the tip.
    tip.run(sequence(scaleTo(0.3, 1), delay(0.5), scaleTo(0.3, 0), removeSelf()));
}

#endif
