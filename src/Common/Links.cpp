/*
 * Looks addresses up in the links table at each call and passes them to the browser service, whose
 * answer is the result.
 */
#include "src/Common/Links.h"

#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/DataFile.h"

#include <algorithm>
#include <cctype>

Value Links::table()
{
    return dataFile::read("table", "links");
}

bool Links::openUrl(const Value& address)
{
    return Sdk::of(Sdk::Kind::Browser).ask("openURL", {{"url", address}}).boolean(true);
}

bool Links::openPage(std::string_view name)
{
    return openUrl(table()["pages"][name]);
}

bool Links::openStorePage()
{
    Value stores = table()["stores"], own = stores[Device::shared().profile().platform];
    return openUrl(own.exists() ? own : stores["web"]);
}

std::string Links::getFbIconPic(int width, int height, const std::string& id)
{
    // A character such as "/" or "?" would change the address built below. The parameter is
    // unsigned because std::isalnum is undefined for negative values.
    if (id.empty() || !std::ranges::all_of(id, [](unsigned char c) { return std::isalnum(c); })) return "";
    return table()["userPictures"].text() + id + "/picture?width=" + std::to_string(width) +
           "&height=" + std::to_string(height);
}
