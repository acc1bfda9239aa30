/*
 * Walks card sets 1 to 198 and compares the catalogue's titles and picture paths with each other
 * and with the files on disk. Set titles must differ across the whole catalogue, card titles and
 * pictures only within their set, so the inner collections start empty for each set.
 */
#include "src/Systems/Collection/CardCatalogue.h"
#include "engine/core/Text.h"
#include "tests/activity/Events.h"

#include <set>

namespace {

using Catalogue = Events;

TEST_F(Catalogue, hasATitleOfItsOwnAndAllPicturesForEachSet)
{
    std::set<std::string> titles;
    for (int set = 1; set <= 198; ++set) {
        EXPECT_TRUE(titles.insert(CardCatalogue::setTitle(set).value()).second) << set;
        std::set<std::string> cards, pictures;
        for (int entry = 0; entry <= 8; ++entry) {
            Value paths = CardCatalogue::decoration(set, entry)["path"];
            EXPECT_TRUE(pictures.insert(paths[1].text()).second) << set;
            for (const Value& path : paths.list()) EXPECT_TRUE(Files::exists(path.text())) << path.text();
            if (entry == 0) continue;
            EXPECT_TRUE(cards.insert(CardCatalogue::cardTitle(set, entry).value()).second) << set;
            // Cards of sets 1 to 3 share one plist, so the same path is looked up for all eight;
            // from set 4 on each card needs its own png.
            EXPECT_TRUE(Files::exists(
                set <= 3 ? format("collection_pack/textures/set_%d.plist", set)
                         : format("collection_set/collection_set_%d/nopack/%d.png", set, entry)));
        }
    }
    EXPECT_FALSE(CardCatalogue::setTitle(199) || CardCatalogue::cardTitle(1, 9));
    EXPECT_TRUE(CardCatalogue::decoration(199, 0).empty());
}

} // namespace
