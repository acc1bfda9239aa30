/*
 * Builds the strip of slots and keeps three things in step: the seals in data_, the lock of each
 * slot node, and the selected number. A new list reaches data_ through updateDisplay and setSeal,
 * which also redraws the node, so the two do not drift apart. Locks come from setPrivateLevel and
 * must be set before updateDisplay, which reads them to choose what to select and where to scroll.
 * Taps arrive in onSlotTapped, which shows a tip or selects the slot and passes the tap to the
 * owner.
 */
#include "src/Systems/Achievement/Profile/EditNode.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Achievement/AchievementEvents.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/SpineTools.h"

namespace {

constexpr int kStripSlots = AchievementDefinitions::kFavouriteSlots;
// Odd slots lie in the upper row at y -72, even ones in the lower row at -187. The scroll methods
// read these x values back from the nodes.
constexpr EditNode::Positions kSlotPositions = {
    {{-43, -72}, {43, -187}, {137, -72}, {223, -187}, {317, -72}, {403, -187}, {487, -72}, {573, -187}}};

std::string stripPicture(const std::string& name)
{
    return "#achievement_packs/profile_card/textures/edit/" + name + ".png";
}

void showStripPicture(Node& holder, const std::string& name)
{
    // The holder is emptied first, so a repeated call replaces the picture instead of stacking
    // another on it.
    holder.removeAllChildren();
    holder.add(std::make_shared<Sprite>(stripPicture(name))).setName(name);
}

} // namespace

EditNode::EditNode(Mode mode, const Favourites& favourites, int privateLevel, std::function<void(int)> tapped)
    : mode_(mode), tapped_(std::move(tapped))
{
    CreatorUITools::getInstance().createUi("achievement_packs/profile_card/ui/edit_node", *this);
    need("root").setScale(0.8f);
    need("root.tip_node").setVisible(false);
    band_ = &need<ScrollView>("root.view_node");
    band_->setSwallows(false);
    need("root.slider_bg").component<CreatorScrollBar>()->setScrollView(*band_, true);
    // Must run once per strip: a second call would wrap the handlers that already report, and each
    // touch would be sent twice.
    if (mode != Mode::Profile) reportTouches();

    Node& list = band_->content().need("mark_node.list_node");
    for (int slot = 1; slot <= kStripSlots; ++slot) {
        auto& node = list.add(std::make_shared<EditSingleNode>([this, slot] { onSlotTapped(slot); }));
        node.setName(format("slot_%d", slot));
        slots_.push_back(&node);
    }
    resetAchievementPositions();
    // The owner cannot have set onUnlocked or onIconCleared yet, so neither is called for the
    // first level and list.
    setPrivateLevel(privateLevel);
    updateDisplay(favourites);
}

EditSingleNode* EditNode::getEditSingleNode(int slot) const
{
    return slot >= 1 && slot <= kStripSlots ? slots_[slot - 1] : nullptr;
}

void EditNode::setPrivateLevel(int privateLevel)
{
    updatePrivateNode(privateLevel);
    for (int slot = 1; slot <= kStripSlots; ++slot) {
        // A level below 1 counts as 1 for the locks. A slot that gets locked keeps its seal in
        // data_ and its selection; the node just hides them.
        bool isOpen = std::max(privateLevel, 1) >= AchievementProgress::getFavouriteUnlockLevel(slot);
        slots_[slot - 1]->setLocked(!isOpen);
        if (isOpen && onUnlocked) onUnlocked(slot);
    }
}

std::vector<EditNode::SlotState> EditNode::getAllEditSingleNodeStates() const
{
    std::vector<SlotState> states;
    for (const EditSingleNode* slot : slots_)
        states.push_back({slot->isNodeLocked(), slot->isNodeSelected(), slot->getState()});
    return states;
}

void EditNode::updatePrivateNode(int privateLevel)
{
    const PrivateLevel& level = AchievementDefinitions::get().privateLevel(privateLevel);
    // When the lookup answers with a level of another number, the old badge stays. The caller
    // still sets the locks from the number it was given.
    if (level.number != privateLevel) return;
    Node& mark = band_->content().need("mark_node.private_node");
    showStripPicture(mark.need("count_node"), format("private_count_%d_%d", level.tier(), level.step()));
    mark.need<Sprite>("bg").setPicture(stripPicture(format("private_down_%d", level.tier())));
    SpineTools::Spine badge;
    badge.file = format("achievement_packs/profile_card/spines/private/%d", level.tier());
    badge.isLoop = true;
    mark.need("idle_node").removeAllChildren();
    SpineTools::addSpineAnimation(mark.need("idle_node"), badge);
}

void EditNode::reportTouches()
{
    using enum Button::Phase;
    auto report = [](Button::Phase phase, const Touch& touch) {
        Value data{{"eventType", static_cast<int>(phase)}};
        // The distance is sent without its sign: a move by -30 and one by 30 both report 30.
        if (phase == Moved) data.set("movePosX", std::abs(touch.moved().x));
        EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::SCROLL_VIEW_MOVE, data);
    };
    TouchHandler& finger = *band_->touch();
    finger.began = [report, began = finger.began](const Touch& touch) {
        // The band's own handler still decides whether it takes the touch. A touch that it refuses
        // is not reported, and its answer is passed on unchanged.
        bool isOnBand = began(touch);
        if (isOnBand) report(Began, touch);
        return isOnBand;
    };
    // Each old handler is copied into the new one before it is overwritten. Captured by reference,
    // it would end up calling itself.
    for (auto [phase, handler] :
         {std::pair{Moved, &finger.moved}, {Ended, &finger.ended}, {Cancelled, &finger.cancelled}})
        *handler = [report, phase, scroll = *handler](const Touch& touch) {
            scroll(touch);
            report(phase, touch);
        };
}

void EditNode::updateDisplay(const Favourites& favourites)
{
    int firstFree = 0, firstLocked = 0, filled = 0;
    // Going down from the last slot leaves the lowest match in each variable. With seals in 1 to
    // 3, 4 and 5 open and empty, and 6 to 8 locked, firstFree ends as 4 and firstLocked as 6, so
    // slot 4 is selected and shown. With 4 and 5 filled too, slot 1 is selected and slot 6 is
    // shown.
    for (int slot = kStripSlots; slot >= 1; --slot) {
        setSeal(slot, favourites[slot - 1]);
        filled += sealIn(slot).has_value();
        if (slots_[slot - 1]->isNodeLocked())
            firstLocked = slot;
        else if (!sealIn(slot))
            firstFree = slot;
    }
    updateAchievementSelection(firstFree ? firstFree : 1);
    // A full strip goes back to slot 1. Otherwise some slot is empty, and it is either open or
    // locked, so one of the two numbers is set.
    scrollToBallInRight(filled == kStripSlots ? 1 : firstFree ? firstFree : firstLocked);
}

std::optional<FavouriteKey> EditNode::sealIn(int slot) const
{
    return getEditSingleNode(slot) ? data_[slot - 1] : std::nullopt;
}

int EditNode::slotOf(const FavouriteKey& seal) const
{
    // An empty slot does not equal any seal, so it is passed over.
    for (int slot = 1; slot <= kStripSlots; ++slot)
        if (sealIn(slot) == seal) return slot;
    return 0;
}

void EditNode::setSeal(int slot, const std::optional<FavouriteKey>& seal)
{
    EditSingleNode* node = getEditSingleNode(slot);
    if (!node) return;
    // The exchange stores the new seal and tells whether there was an old one. The callback comes
    // last, so a listener that reads the strip finds the new seal. Setting the same seal again
    // also counts as clearing.
    bool isCleared = std::exchange(data_[slot - 1], seal).has_value();
    node->fillIcon(seal);
    if (isCleared && onIconCleared) onIconCleared(slot);
}

void EditNode::updateAchievementSelection(int slot)
{
    if (mode_ == Mode::Profile) return;
    EditSingleNode* chosen = getEditSingleNode(slot);
    // A number that is no slot becomes 0, and no node is then marked. ReadOnly keeps the number
    // here too, but shows no ring.
    selected_ = chosen ? slot : 0;
    for (EditSingleNode* node : slots_) node->setSelected(mode_ == Mode::Editor && node == chosen);
}

void EditNode::setAchievementPositions(const Positions& positions)
{
    for (size_t place = 0; place < positions.size(); ++place) slots_[place]->setPosition(positions[place]);
}

void EditNode::resetAchievementPositions()
{
    setAchievementPositions(kSlotPositions);
}

void EditNode::arrangeAchievementGrid(Vec2 start, Vec2 spacing)
{
    constexpr int kColumns = 4;
    // Slot 6 is place 5, so column 1 of row 1: with the default start and spacing it lies at 150,
    // 200.
    for (int place = 0; place < kStripSlots; ++place)
        slots_[place]->setPosition(start.x + spacing.x * static_cast<float>(place % kColumns),
                                   start.y - spacing.y * static_cast<float>(place / kColumns));
}

void EditNode::scrollToPosition(float offset, double seconds)
{
    offset = std::clamp(offset, 0.f, band_->range());
    seconds > 0 ? band_->scrollTo(offset, seconds) : band_->jumpTo(offset);
}

void EditNode::scrollToBallInRight(int slot, double seconds)
{
    // Scrolls just far enough to bring the slot's right edge to 337. Slot 5 at x 317 gives 317 +
    // 64 - 337 = 44; slot 4 at 223 gives -50, which scrollToPosition raises to 0.
    constexpr float kHalfSlot = 64, kSeenWithoutScrolling = 337;
    if (const Node* node = getEditSingleNode(slot))
        scrollToPosition(node->position().x + kHalfSlot - kSeenWithoutScrolling, seconds);
}

void EditNode::scrollToBallInCenter(int slot, double seconds)
{
    // A slot's position counts from its list node, so that node's own position is added before
    // half the band's width is taken off.
    if (const Node* node = getEditSingleNode(slot))
        scrollToPosition(node->parent()->position().x + node->position().x - band_->width() / 2, seconds);
}

void EditNode::onSlotTapped(int slot)
{
    // Outside Profile a tap on a locked slot ends here: the selection stays and tapped_ is not
    // called.
    if (mode_ != Mode::Profile && slots_[slot - 1]->isNodeLocked()) return showTip(slot);
    need("root.tip_node").setVisible(false);
    updateAchievementSelection(slot);
    tapped_(slot);
}

void EditNode::showTip(int slot)
{
    const PrivateLevel& level =
        AchievementDefinitions::get().privateLevel(AchievementProgress::getFavouriteUnlockLevel(slot));
    Node& tip = need("root.tip_node");
    showStripPicture(tip.need("tip_count"), format("tip_%d", level.step()));
    for (int tier : {1, 2}) tip.need(format("icon_node.private_%d", tier)).setVisible(tier == level.tier());
    // A second tap restarts the tip. Without the stop, the hide() of the earlier run would cut the
    // new one short.
    tip.stopAll();
    tip.setOpacity(0);
    tip.run(sequence(show(), fadeIn(0.5), delay(1), fadeOut(0.5), hide()));
}
