/*
 * Puts a strip in Profile mode on the card and explains the seal that was tapped. The tap does not
 * open the plate directly: it sends the seal's text as an event, and describe parses it when the
 * event comes back. Any other sender of that event opens the plate in the same way. setData passes
 * new lists on to the strip, and letPlayerEdit uses it to follow the saved favourites.
 */
#include "src/Systems/Achievement/Profile/ProfileEditNode.h"

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Profile/Highlights.h"
#include "src/UI/CreatorUITools.h"

ProfileEditNode::ProfileEditNode(const EditNode::Favourites& favourites, std::optional<int> ach_level)
{
    using EVENTNAMES::ACHIEVEMENT::SHOW_PROFILE_DESC;
    setName("favourites");
    CreatorUITools::getInstance().createUi("achievement_packs/profile_card/ui/profile_edit_node", *this);
    for (const char* hidden : {"root.desc_node", "root.edit_btn"}) need(hidden).setVisible(false);
    int level = ach_level.value_or(AchievementController::getInstance().getPrivateLevelData() + 1);
    // Reads strip_ at the time of the tap, when it has long been set. Profile also reports empty
    // slots, and those send nothing.
    auto tapped = [this](int slot) {
        if (auto seal = strip_->sealIn(slot)) EventCenter::pushEvent(SHOW_PROFILE_DESC, seal->text());
    };
    strip_ = &need("root.strip_node")
                  .add(std::make_shared<EditNode>(EditNode::Mode::Profile, favourites, level, tapped));
    EventCenter::registerObjectEvent(
        SHOW_PROFILE_DESC, [this](const Value& key) { describe(key); }, *this);
}

void ProfileEditNode::setData(const EditNode::Favourites& favourites, std::optional<int> ach_level)
{
    // The level goes first, because updateDisplay looks at the locks to decide where to scroll.
    if (ach_level) strip_->setPrivateLevel(*ach_level);
    strip_->updateDisplay(favourites);
}

void ProfileEditNode::letPlayerEdit()
{
    need("root.edit_btn").setVisible(true);
    need<Button>("root.edit_btn").onClick(AchievementController::openFavouritesEditor);
    // The list is read afresh from the controller, and the empty level leaves badge and locks
    // alone.
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACHIEVEMENT::ON_EDIT_FAVOURITE_ACHIEVEMENT,
        [this](const Value&) { setData(AchievementController::getInstance().getFavourites(), {}); }, *this);
}

void ProfileEditNode::describe(const Value& key)
{
    auto seal = FavouriteKey::parse(key.text());
    const AchievementLevel* level = seal ? Highlights::levelOf(*seal) : nullptr;
    // A text that is no key, or a seal without a level, leaves the plate as it is.
    if (!level) return;
    Node& plate = need("root.desc_node");
    plate.need<Label>("name").setText(level->name);
    plate.need<Label>("desc").setText(Highlights::descriptionOf(*seal));
    // A tap while the plate is shown starts its time again, with the new text; the earlier run
    // would otherwise hide it too soon.
    plate.stopAll();
    plate.setOpacity(0);
    plate.run(sequence(show(), fadeIn(0.15), delay(3), fadeOut(0.3), hide()));
}
