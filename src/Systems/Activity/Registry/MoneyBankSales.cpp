/*
 * Makes one row for each money bank sale from little more than its id. moneyBankSale() supplies
 * the shared lock, tap and advert, moneyBankSales() lists the ids, and the Family object takes
 * that list's function.
 */
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

// The name comes from the id, so 40039 becomes "mb_sale_promo_40039"; changing an id renames the
// row as well.
Row moneyBankSale(int id, double levelWithSavings = 2)
{
    // Without moneyBankCtl the inner lock doesn't count. until() gets an empty test, as no state
    // of the row ends the sale.
    Lock lock = ifPresent("moneyBankCtl", until({}, moneyBankLevel(levelWithSavings)));
    return Row("mb_sale_promo_" + std::to_string(id), id, lock, moneyBankTap, moneyBankAd).tapOpens();
}

// Sales 40152, 40178 and 40188 pass 17 instead of the default 2.
Rows moneyBankSales()
{
    // clang-format off
    return {
        moneyBankSale(40039),
        moneyBankSale(40042),
        moneyBankSale(40043),
        moneyBankSale(40047),
        moneyBankSale(40050),
        moneyBankSale(40053),
        moneyBankSale(40057),
        moneyBankSale(40060),
        moneyBankSale(40063),
        moneyBankSale(40067),
        moneyBankSale(40071),
        moneyBankSale(40075),
        moneyBankSale(40078),
        moneyBankSale(40081),
        moneyBankSale(40084),
        moneyBankSale(40088),
        moneyBankSale(40091),
        moneyBankSale(40094),
        moneyBankSale(40097).with(&Row::showFunc, packageAd("MoneyBankLobbyAd")),
        moneyBankSale(40100),
        moneyBankSale(40103),
        moneyBankSale(40106),
        moneyBankSale(40113),
        moneyBankSale(40118),
        moneyBankSale(40121),
        moneyBankSale(40124),
        moneyBankSale(40127),
        moneyBankSale(40129),
        moneyBankSale(40131),
        moneyBankSale(40136),
        moneyBankSale(40141),
        moneyBankSale(40146),
        moneyBankSale(40152, 17),
        moneyBankSale(40156),
        moneyBankSale(40162),
        moneyBankSale(40168),
        moneyBankSale(40173),
        moneyBankSale(40178, 17),
        moneyBankSale(40183),
        moneyBankSale(40188, 17),
    };
    // clang-format on
}

const Family moneyBankSaleFamily(40, moneyBankSales);

} // namespace
} // namespace ActivityRows
