#pragma once

#include "platform/sdk/PaymentSheet.h"

/// Slides the simulators' payment sheet over everything else, as a phone does. It takes all touches until the
/// player pays or cancels.
void showPaymentSheet(const PaymentSheet& sheet);
