#pragma once

class Value;

/// Tells the attribution and analytics services of a login, and what the player's region allows them to keep.
namespace LoginAttribution {

void sendAdjustLoginDay(const Value& reply);
/// Sends the privacy information, and again only when it has changed.
void sendEEAPrivacyInfo(const Value& reply);

} // namespace LoginAttribution
