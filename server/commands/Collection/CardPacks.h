#pragma once

/// Whether level-ups and the store's larger packs bring card packs.
inline constexpr bool kPacksInPlay = false;
