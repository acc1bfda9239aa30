// The events center's page on which the player binds an e-mail address to his account.

#include "engine/draw/NineSlice.h"
#include "engine/widgets/EditBox.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Network/Keeper.h"
#include "src/Network/Pending.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterInfoPage.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/Popup.h"

#include <cmath>

namespace {

constexpr const char* kBindEmail = "bind_email";

// Sends the address, and keeps track of the one request that may be open.
class EmailControl : public Controller, public Single<EmailControl> {
public:
    EmailControl()
    {
        onGranted(kBindEmail, [this](const Value&) {
            // Server time comes in milliseconds and is stored in whole seconds: 1,500,999 becomes
            // 1,500.
            libMM::setIntegerForKey("bind_email_success_time",
                                    std::floor(ServerClock::getServerTime() / 1000));
            request_.finish();
        });
    }
    static std::string address() { return DataCenter::get("user.email_login").text(); }
    void bind(const std::string& address, const Once<>& bound)
    {
        // While a request is unanswered no other goes out: the new callbacks are cancelled, and
        // the first ones stay in place.
        if (request_.waiting()) return bound.cancel(); // a second tap
        request_.send(kBindEmail, {{"email", address}}, bound);
    }

private:
    Pending<> request_;
};

const Feature<EmailControl> emailFeature;
const KeptBlock emailBlock{"email_login"};

// Has two forms, chosen once in the constructor by whether the account has an address yet.
class ActivityCenterEmail : public ActivityCenterInfoPage {
public:
    ActivityCenterEmail()
        : ActivityCenterInfoPage({lookOf("Bind Your Email", lineOfPage(), "mail", "gift"),
                                  EmailControl::address().empty() ? "BIND" : "OK"})
    {
        constexpr size_t kLongestAddress = 64;
        constexpr Vec2 kBoxAt{0, -236};
        // An account with an address needs no input: the button keeps the handling of the base
        // page, and box_ stays null.
        if (!EmailControl::address().empty()) return;
        auto& well = root().add(std::make_shared<NineSlice>("activity_common/nopack/time_plate.png"));
        well.setSize({520, 66});
        well.setPosition(kBoxAt);
        box_ = &root().add(std::make_shared<EditBox>("commonfonts/Glober_Heavy.ttf", 30));
        box_->setName("email_box");
        box_->setSize({470, 56});
        box_->setPosition(kBoxAt);
        box_->setMostCharacters(kLongestAddress);
        box_->setPlaceholder("name@example.com");
        box_->placeholder().setColor({168, 156, 200});
        // The only way to bind(), and set after box_ exists, since bind() reads the box without a
        // test.
        onClick("root.btn_ok", [this] { bind(); });
    }

private:
    // Static, since the constructor calls it for the argument of the base class, before this
    // class's own part exists.
    static std::string lineOfPage()
    {
        std::string address = EmailControl::address();
        return address.empty() ? "Tell us your address,\nand a gift comes to your inbox!"
                               : "Your account belongs to\n" + address;
    }

    void bind()
    {
        // The reply may come after the page has closed. The banner is shown either way, but hide()
        // is called only if the page is still there.
        auto bound = [self = Handle(*this)] {
            Banner::assure("Your gift is in your inbox!");
            if (self) self->hide();
        };
        // If the address has reached DataCenter although no grant arrived, the binding did work,
        // and the player sees the same as after a grant.
        auto notGranted = [bound] { // refused, or the reply was lost
            EmailControl::address().empty() ? Banner::show("Please check your address.") : bound();
        };
        EmailControl::getInstance().bind(box_->text(), {bound, notGranted});
    }

    EditBox* box_ = nullptr;
};

const Popup<ActivityCenterEmail> emailPopup("bind_email", {"activity_common"});
const auto emailPage =
    ClassRegistry::entryOf<ActivityCenterEmail>("Systems/Community/Email/ActivityCenterEmail");

} // namespace
