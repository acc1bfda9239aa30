/*
 * Answers the game's wish to open a web address without a browser. An address of the web shop
 * opens the shop's sheet; for others a table gives the page's name for a banner. If the page has
 * gift links, the day's link is opened shortly after.
 */
#include "app/PageNotice.h"

#include "app/SdkSheets.h"
#include "engine/core/Text.h"
#include "platform/sdk/SdkSimulator.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Ports/DeepLink.h"
#include "src/UI/Banner.h"

#include <algorithm>

namespace {

/// The first row whose part is in the address.
constexpr struct Page {
    // Narrow parts must stand above wide ones: a group's address also contains "facebook.com" and
    // would otherwise be called a page.
    std::string_view part, name;
    bool hasGiftLinks = false;
} kPages[] = {
    {"facebook.com/groups", "our Facebook group", true},
    {"facebook.com", "our Facebook page", true},
    {"fb://", "our Facebook page", true},
    {"whatsapp.com", "our WhatsApp channel", true},
    {"instagram.com", "our Instagram page", true},
    {"youtube.com", "our YouTube channel"},
    {"twitter.com", "our Twitter page", true},
    {"/login", "the sign-in page"},
    {"policy", "our policies"},
    {"consent", "your privacy choices"},
    {"app-settings:", "your device's settings"},
    {"", "our page in the app store"},
};

/// As if the player had tapped the day's link on the page.
void openGiftLink()
{
    // The reply has to be in place before the game looks for a link in the next line.
    SdkSimulator::of(Sdk::Kind::Attribution).setReplyOnce("takeDeepLink", "gift_daily");
    Ports::DeepLink::tryCheckOut();
}

} // namespace

void showPage(const std::string& address)
{
    constexpr std::string_view kShop = "/shop?account=";
    // Asked before the table. Of "/shop?account=17&from=menu" the part behind the equals sign is
    // split at "&", and the first piece, "17", is the account.
    if (size_t shop = address.find(kShop); shop != std::string::npos)
        return showWebShop(split(address.substr(shop + kShop.size()), '&').front());
    constexpr double kTimeToRead = 1.5;
    auto isNamed = [&](const Page& page) { return address.find(page.part) != std::string::npos; };
    // The last row's empty part is found in any address, so there is a row to dereference. That
    // row must stay, and stay last.
    const Page& page = *std::ranges::find_if(kPages, isNamed);
    std::string name(page.name);
    if (!page.hasGiftLinks) return Banner::show("On a phone, this opens\n" + name + ".");
    Banner::show("Here is today's gift link\nfrom " + name + "!");
    TimerCallFunc::addCallFunc(openGiftLink, kTimeToRead, "page notice");
}
