/*
 * Shows a banner that describes in words the page behind an address, chosen by the first piece of
 * text from a table that the address contains.
 */
#include "tools/PageNotice.h"

#include "src/UI/Banner.h"

#include <algorithm>

namespace {

/// The first row whose part is in the address.
constexpr struct {
    // Order matters: "facebook.com/groups" must precede "facebook.com", which it contains. The
    // empty part comes last and is in every address, so the search always finds a row.
    std::string_view part, page;
} kPages[] = {
    {"facebook.com/groups", "our Facebook group"},
    {"facebook.com", "our Facebook page"},
    {"fb://", "our Facebook page"},
    {"whatsapp.com", "our WhatsApp channel"},
    {"instagram.com", "our Instagram page"},
    {"youtube.com", "our YouTube channel"},
    {"twitter.com", "our Twitter page"},
    {"/login", "the sign-in page"},
    {"policy", "our policies"},
    {"consent", "your privacy choices"},
    {"app-settings:", "your device's settings"},
    {"", "our page in the app store"},
};

} // namespace

void showPageNotice(const std::string& address)
{
    auto isNamed = [&](const auto& row) { return address.find(row.part) != std::string::npos; };
    Banner::show("On a phone, this opens\n" + std::string(std::ranges::find_if(kPages, isNamed)->page) + ".");
}
