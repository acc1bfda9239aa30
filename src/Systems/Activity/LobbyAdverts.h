#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"
#include "src/Network/Controller.h"

/// Fills the lobby's strip with one or two carousels, and has the lobby arranged anew when an advert comes or
/// goes. The carousels are named `adverts_1` and `adverts_2`.
class LobbyAdverts : public Controller, public Single<LobbyAdverts> {
public:
    LobbyAdverts();

    /// The activities whose adverts are due now. One that ends or has been bought leaves the list.
    static std::vector<int> dueActivities();
    /// The store's carousel, with the adverts of the running events; null when there are none.
    static std::shared_ptr<Node> createStoreCarousel(Size size);

private:
    bool fill(Node& strip);

    std::vector<int> current_; // the activities whose adverts were due when the strip was filled
    std::string_view combo_;   // and the combo
};
