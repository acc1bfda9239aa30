/*
 * Keeps one credential text under one key in protected storage, and first moves there any copy
 * still in the ordinary store.
 */
#include "src/Controllers/Login/LoginCredential.h"

#include "platform/Credentials.h"

namespace {

constexpr const char* MIRT_LOGIN_DEFAULT_KEY = "mirt_login_userdefault_key";

} // namespace

std::string LoginCredential::read()
{
    Credentials::moveFromStore(MIRT_LOGIN_DEFAULT_KEY); // earlier versions kept it there
    return Credentials::read(MIRT_LOGIN_DEFAULT_KEY);
}

bool LoginCredential::takeFrom(const Value& reply)
{
    std::string credential = reply["credential"].toText();
    // An empty credential is removed too; the guard keeps set() to replies that are tables.
    if (reply.isTable()) reply.set("credential", {});
    if (credential.empty()) return false;
    Credentials::moveFromStore(MIRT_LOGIN_DEFAULT_KEY); // so that it cannot come back later
    Credentials::write(MIRT_LOGIN_DEFAULT_KEY, credential);
    return true;
}
