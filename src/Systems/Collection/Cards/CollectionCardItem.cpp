/*
 * Builds the view of one card from a layout and keeps its spare count current. The constructor
 * settles whether the card is owned, because the frame and all further parts depend on it.
 * Pictures come from sprite sheets or from a set's own package, which may have to be downloaded,
 * so a picture can arrive after the view is built. Later events change the badge of spare copies,
 * and a tap runs the caller's function or opens the card's detail.
 */
#include "src/Systems/Collection/Cards/CollectionCardItem.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/NodeTools.h"
#include "src/UI/SpineTools.h"

CollectionCardItem::CollectionCardItem(Options options) : options_(std::move(options))
{
    auto stateIn = [this](bool use_system_data) {
        return CollectionControl::getInstance().getCardState(options_.set_idx, options_.card_idx,
                                                             use_system_data);
    };
    isOwned_ = options_.state.value_or(stateIn(false)) == CardState::Owned;
    // A card that is owned by the first lookup but still missing in the system data counts as
    // unseen. A state given by the caller switches this off.
    bool isUnseen = !options_.state && stateIn(true) == CardState::Missing;

    CreatorUITools::getInstance().createUi("collection_pack/ui/item_card", *this);
    showFrame();
    if (isOwned_) {
        showPicture();
        showStars();
        // `use_shiny` makes even a card shine that was seen before, and `forbidden_shiny`
        // overrules both reasons.
        if (!options_.forbidden_shiny && (options_.use_shiny || (isUnseen && options_.from != "set")))
            createShiny();
        if (!options_.forbidden_new && (options_.is_new || isUnseen)) showNewTag();
    }
    updateDumpStr();
    // The parts must follow the colour of the whole card: the reveal greys a duplicate with a
    // single tint on this node.
    NodeTools::setEnableRecursiveCascading(*this, true);

    Button& btn = need<Button>("btn");
    btn.setVisible(!options_.hide_btn);
    btn.setTouchable(options_.enable_btn);
    // The press effect goes to the whole card, since the button is just its tap area.
    btn.setPressedNode(*this);
    btn.setPressedScale(1.04f);
    btn.onClick([this] { onClickBtn(); });
    // The event reports any card sent, so other cards' events are skipped.
    auto onSent = [this](const Value& sent) {
        if (sent["set_idx"].integer() == options_.set_idx && sent["card_idx"].integer() == options_.card_idx)
            updateDumpStr();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::INBOX::SEND_CARD, onSent, *this);
    EventCenter::registerObjectEvent(
        EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { updateDumpStr(); }, *this);
}

void CollectionCardItem::showFrame()
{
    // The first number is 2 for golden, the second 2 for owned: a golden card still missing uses
    // style_2_1.png. If the frame is not loaded, the layout's picture stays.
    std::string frame = format("collection_pack/textures/item_card/style_%d_%d.png",
                               card().isGolden() ? 2 : 1, isOwned_ ? 2 : 1);
    if (Sheets::hasFrame(frame)) need<Sprite>("bg").setPicture("#" + frame);
    need("icon").setVisible(isOwned_);

    Label& name = need<Label>("label_name");
    name.shrinkToWidth(135);
    name.setText(CollectionAlbum::getCardName(options_.set_idx, options_.card_idx));
    name.setColor(isOwned_ ? Color{122, 55, 6} : Color{88, 56, 51});
}

void CollectionCardItem::showPicture()
{
    constexpr int kSetsInSheets = 3; // the first line comes with the pack dialogs
    auto [set, index] = card();
    Sprite& icon = need<Sprite>("icon");
    // Sets 1 to 3 are looked up in sheets and start no download. Card 2 of set 3 is the frame
    // collection_pack/textures/set_3/2.png.
    if (set <= kSetsInSheets) {
        std::string sheet = format("collection_pack/textures/set_%d", set),
                    frame = sheet + format("/%d.png", index);
        if (Files::exists(sheet + ".plist")) Sheets::load(sheet + ".plist");
        if (Sheets::hasFrame(frame)) icon.setPicture("#" + frame);
        return;
    }
    std::string key = CollectionDownloads::getSetResKey(set);
    // May run long after this call, when the view has gone, so it holds the sprite by a handle and
    // checks it first.
    auto apply = [icon = Handle<Sprite>(icon), index](const std::string& package) {
        std::string file = format("collection_set/%s/nopack/%d.png", package.c_str(), index);
        if (icon && Files::exists(file)) icon->setPicture(file);
    };
    DownloadController& downloads = DownloadController::getInstance();
    if (!downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, key)) return apply(key);
    // Several cards of a set can wait for the same package, so the callback key names the card
    // too: card_item5_2 for card 2 of set 5.
    downloads.downloadRes({.resType = DOWNLOAD_TYPE::SYSTEM,
                           .resKey = key,
                           .onSuccess = [apply, key](const std::string&) { apply(key); },
                           .cbKey = format("card_item%d_%d", set, index)});
}

/// One to three silver stars, and four or five golden ones.
void CollectionCardItem::showStars()
{
    constexpr float kPitch = 25;
    bool isGolden = card().isGolden();
    // Integer division gives silver cards 1 and 2 one star, 3 and 4 two, 5 and 6 three. A golden
    // card 7 gets four and a golden card 8 five.
    int count = isGolden ? options_.card_idx - 3 : (options_.card_idx + 1) / 2;
    for (int i = 0; i < std::min(count, 5); ++i) {
        Sprite& star = need("node_stars")
                           .add(std::make_shared<Sprite>(
                               format("#collection_pack/textures/item_card/star_%d.png", isGolden ? 2 : 1)));
        star.setScale(0.5f);
        // Centres the row on the node: three stars stand at -25, 0 and 25, two at -12.5 and 12.5.
        star.setPosition(kPitch * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 0);
    }
}

void CollectionCardItem::showNewTag()
{
    Skeleton* tag = CollectionSpines::createSpine(CollectionSpine::new_tag, *this, {44, 102});
    if (!tag) return;
    tag->setScale(0.65f);
    // onClickBtn() reads this visibility to tell the detail dialog whether the card is new.
    tag->setVisible(true);
}

void CollectionCardItem::updateDumpStr()
{
    int spare = CollectionControl::getInstance().getCardExtraCount(options_.set_idx, options_.card_idx);
    // The badge goes when the last spare copy has been sent, because the sending event leads back
    // here.
    need("node_dump").setVisible(isOwned_ && options_.show_dump && spare > 0);
    need<Label>("node_dump.label").setText(format("+%d", spare));
}

Skeleton* CollectionCardItem::addShine()
{
    return CollectionSpines::createSpine(
        card().isGolden() ? CollectionSpine::card_shiny_golden : CollectionSpine::card_shiny_normal, *this);
}

void CollectionCardItem::createShiny()
{
    Skeleton* shine = addShine();
    if (!shine) return;
    // Hidden for the first half second, then played once. The removal is an action of its own
    // instead of a direct call inside the animation's callback.
    shine->setVisible(false);
    shine->run(sequence(delay(0.5), show(), call([shine] {
                            SpineTools::playAnimationDelayCallback(*shine, shine->current(),
                                                                   [shine] { shine->run(removeSelf()); });
                        })));
}

void CollectionCardItem::onClickBtn()
{
    if (options_.click_func) return std::function(options_.click_func)(); // a copy: it may remove this view

    // Copies the handle and the function, so it still works if this view is removed while the
    // detail is open. Without a living parent it does nothing.
    auto allowClick = [owner = options_.parent, set = options_.setAllowClick](bool isAllowed) {
        if (owner && set) set(isAllowed);
    };
    auto giveBack = [allowClick] { allowClick(true); };
    Skeleton* tag = CollectionSpines::findSpine(CollectionSpine::new_tag, *this);
    allowClick(false);
    // giveBack is passed as both callbacks, so either one lets the owner take taps again.
    CollectionPopups::popupCollectCardDialog(
        OpenStyle::AtOnce,
        {{"set_idx", options_.set_idx}, {"card_idx", options_.card_idx}, {"is_new", tag && tag->isVisible()}},
        {[giveBack](const Value&) { giveBack(); }, giveBack});
}
