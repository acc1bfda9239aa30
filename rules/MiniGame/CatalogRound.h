#pragma once

#include <cstdint>

namespace CatalogRound {

/// The factor on the prizes of a catalogue or album that grows with its rounds, for client and server.
inline double prizeFactor(int64_t catalog_round)
{
    return catalog_round >= 3 ? 1.2 : catalog_round == 2 ? 1.1 : 1;
}

} // namespace CatalogRound
