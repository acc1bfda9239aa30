#include "src/Common/Links.h"

#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/DataFile.h"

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
