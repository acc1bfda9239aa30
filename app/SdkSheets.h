#pragma once

#include "platform/sdk/PaymentSheet.h"
#include "platform/sdk/SignInSimulator.h"

/// The simulators' sheets slide over everything else, as a phone's do. Each takes all touches until the
/// player agrees or cancels.
void showPaymentSheet(const PaymentSheet& sheet);
/// Offers the web shop's packs of bucks to the player of this account. Each leads to its payment.
void showWebShop(const std::string& account);
void showSignInSheet(const std::string& platform, const SignInSimulator::Answered& answered);
