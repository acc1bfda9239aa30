/*
 * Shows how much of the catalogue is found, and lets a new piece fly into the book. `show` counts
 * afresh from the game's stored sets each time, so it has to be called again after they change.
 * `flyIn` is only the animation and leaves the count as it is.
 */
#include "src/Systems/Activity/Boards/CatalogButton.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/RedPointTools.h"

CatalogButton::CatalogButton(const MiniGameController& game, std::function<void()> tapped) : game_(game)
{
    setName("catalog");
    CreatorUITools::getInstance().createUi("game_boards/ui/catalog_button", *this);
    need<Button>("btn").onClick(std::move(tapped));
}

void CatalogButton::show()
{
    int found = 0, all = 0;
    bool hasNew = false;
    // Sets are numbered from 1. A piece counts as found once its number is above 0, so duplicates
    // add nothing: counts of 2, 0 and 1 read "2/3". The mark also shows for a set that `isSetDue`
    // reports.
    for (int set = 1; const Value& pieces : game_.getCatalogSets().list()) {
        hasNew |= game_.isUnSeeCandy(set) || game_.isSetDue(set);
        ++set;
        for (const Value& count : pieces.list()) ++all, found += count.number() > 0;
    }
    Known::show(need<Label>("count"), all > 0, format("%d/%d", found, all), &need("bg"));
    RedPointTools::updateCommonRedCount(need("mark"), hasNew ? RedPointTools::kExclamation : 0, 0.8f);
}

void CatalogButton::flyIn(const Value& piece, const Node& source)
{
    constexpr double kRise = 0.3, kHold = 0.4, kFlight = 0.45;
    // `Value` lists are indexed from 1, so `piece[1]` is the set and `piece[2]` the piece.
    if (!game_.getCatalogSets()[piece[1]][piece[2]]) return;
    Node& flying = add(std::make_shared<Node>());
    flying.add(std::make_shared<Sprite>("game_boards/nopack/glow.png"));
    BoardKit::fitInto(flying.add(std::make_shared<Sprite>(game_.getCatalogPicture(
                          static_cast<int>(piece[1].integer()), static_cast<int>(piece[2].integer())))),
                      150);
    OnScreen::on(Layer::Win, flying);
    flying.setPosition(fromWorld(source.worldCenter()));
    flying.setScale(0);
    flying.run(sequence(eased(ease::backOut, scaleTo(kRise, 1)), delay(kHold),
                        eased(ease::quadIn, together(moveTo(kFlight, {}), scaleTo(kFlight, 0.4f))),
                        call([this] {
                            BoardKit::playSound("hit");
                            BoardKit::pulse(need("btn"));
                        }),
                        removeSelf()));
}
