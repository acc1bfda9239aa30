#pragma once

/// Sales and adverts that open by themselves share one pause. It begins when no dialog is open any more,
/// since an offer may stay open for long. The server sets it, in seconds, as `user.offer_pause`; without it
/// they come as often as each may. What a tap opens, prizes, news of events and the help without coins are no
/// part of it.
///
///     if (isDue() && OfferPause::takeTurn("album sale")) open();
namespace OfferPause {

/// Whether this kind of offer may open now; then it must. One that is held back goes before the kind that was
/// shown last. Nothing opens during auto spin.
bool takeTurn(const char* kind);

} // namespace OfferPause
