#pragma once

#include "engine/scene/Node.h"

namespace EVENTNAMES::INBOX {
/// {set_idx}: a set was picked for sending a card. After a download it comes twice.
inline constexpr const char* CLICK_CARD_SET = "INBOX.CLICK_CARD_SET";
} // namespace EVENTNAMES::INBOX

/// The tiles of sets for screens other than the album. A base of CollectionControl.
class CollectionSetItems {
public:
    enum class SetItemStyle {
        Bare = 1, // the layout, for the caller to fill
        Picker    // title and thumbnail; a tap pushes CLICK_CARD_SET if the set has a card to send
    };

    /// A tile of 216 x 284 around its origin. Null while the collection is not available, or when the id
    /// ("101" for set 1) names no set.
    static std::shared_ptr<Node> createSetItem(const Value& set_id, SetItemStyle style);
};
