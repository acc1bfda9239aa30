#include "src/Controllers/Login/LoginCredential.h"

#include "engine/io/Store.h"
#include "platform/Credentials.h"

namespace {

constexpr const char* MIRT_LOGIN_DEFAULT_KEY = "mirt_login_userdefault_key";

/// Earlier versions kept it in the open.
void moveFromStore()
{
    std::string open = Store::shared().text(MIRT_LOGIN_DEFAULT_KEY);
    if (!open.empty() && Credentials::write(MIRT_LOGIN_DEFAULT_KEY, open))
        Store::shared().set(MIRT_LOGIN_DEFAULT_KEY, {});
}

} // namespace

std::string LoginCredential::read()
{
    moveFromStore();
    return Credentials::read(MIRT_LOGIN_DEFAULT_KEY);
}

bool LoginCredential::takeFrom(const Value& reply)
{
    std::string credential = reply["credential"].toText();
    if (reply.isTable()) reply.set("credential", {});
    if (credential.empty()) return false;
    moveFromStore(); // so that it cannot come back later
    Credentials::write(MIRT_LOGIN_DEFAULT_KEY, credential);
    return true;
}
