/*
 * Builds one row of the theme list from its Entry: icon, lock with VIP badge, info picture and
 * enter button. The constructor does the steps once, and the row does not follow later changes of
 * the record; the page makes new rows instead. Only the info picture may come later, as
 * checkSetInfoImage() runs itself again until a file is there.
 */
#include "src/Systems/ZezuRerez/RaroDozuvThemeItem.h"

#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/widgets/Button.h"
#include "src/Common/RunningTheme.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/Systems/Lobby/ThemeIconCtrl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/SpineTools.h"

RaroDozuvThemeItem::RaroDozuvThemeItem(const Entry& entry)
    : themeid_(entry.themeid),
      root_(add(CreatorUITools::getInstance().createUi("common_theme/RaroDozuv/ui/gm_item")).need("root"))
{
    setName("gm_item_" + std::to_string(themeid_));
    if (entry.isLocked) addLock(entry.unlock_level);
    ThemeIconCtrl::on(root_.need("icon")).setTheme({{"theme_id", themeid_}});
    // The idle effect needs both a boost and an open row, so a locked row stays without it during
    // a boost.
    root_.need("idle").setVisible(entry.isVBoost && !entry.isLocked);
    checkSetInfoImage();
    setEnterButton(!entry.fromTheme);
}

void RaroDozuvThemeItem::addLock(int unlock_level)
{
    Skeleton* lock = SpineTools::addSpineAnimation(
        root_.need("lock_node"),
        {.file = "common_theme/RaroDozuv/spines/zjm", .animateName = "ani4_1", .zOrder = 1, .isLoop = true});
    // The badge hangs on a slot of the skeleton, so that it moves with the lock. If the animation
    // or the slot is missing, the row goes without a badge.
    Node* slot = lock ? lock->slotNode("chacao1") : nullptr;
    if (!slot) return;
    // The level is part of the file name: level 3 takes `3_small.png`.
    Node& badge = slot->add(
        std::make_shared<Sprite>("commonpics/commonVip/" + std::to_string(unlock_level) + "_small.png"));
    badge.setName("vip_" + std::to_string(unlock_level));
    badge.setScale(0.8f);
    badge.setPosition(0, -2);
}

void RaroDozuvThemeItem::checkSetInfoImage()
{
    std::string id = std::to_string(themeid_), file = "common_theme/gm_icons/" + id + ".png";
    // The shared folder comes first, then the theme's own: for 12002,
    // `common_theme/gm_icons/12002.png`, then `theme_icon/theme12002/gm_icon.png`.
    if (!Files::exists(file)) file = "theme_icon/theme" + id + "/gm_icon.png";
    bool isThere = Files::exists(file);
    root_.need("info").setVisible(isThere);
    root_.need("loading").setVisible(!isThere);
    if (isThere) return root_.need<Sprite>("info").setPicture(file);
    // The wait is an action of this node, and it is not started again once the picture has been
    // found.
    run(sequence(delay(1), call([this] { checkSetInfoImage(); })));
}

void RaroDozuvThemeItem::setEnterButton(bool takesTaps)
{
    auto& button = root_.need<Button>("kong");
    button.setTouchable(takesTaps);
    button.setFeedback(Button::Feedback::ZoomAndGrey);
    // The button is a part of the row, but the press effect is meant for the whole row.
    button.setPressedNode(root_);
    button.setClickRange(49);
    // Takes the id by value and not the row, since closing the page or entering a theme may remove
    // the row.
    button.onClick([themeid = themeid_] {
        auto running = RunningTheme::get();
        if (running && running->getThemeId() == themeid) // he is there already
            EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::CLOSE);
        else
            LobbyThemeControl::getInstance().enterTheme(themeid, "gm_center");
    });
}
