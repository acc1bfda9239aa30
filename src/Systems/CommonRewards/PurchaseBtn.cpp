/*
 * Builds buttons that carry their price, either a Reward drawn as picture and amount or a sum of
 * money as text. For money, sell asks priceOf first and creates no button unless the price is
 * above zero.
 */
#include "src/Systems/CommonRewards/PurchaseBtn.h"

#include "engine/draw/Sprite.h"
#include "rules/Store/StoreItems.h"
#include "src/Controllers/Purchase/PurchaseControl.h"

#include <algorithm>

UICommonButton& PurchaseBtn::createLargeBtn(Node& parent, const Reward& price,
                                            UICommonButton::Options options)
{
    options.label_str = price.amountText();
    UICommonButton& button = UICommonButton::create(parent, options);
    Label& caption = button.caption();
    float side = button.height() * 0.6f;
    caption.shrinkToWidth(button.width() * 0.8f - side);
    auto& icon = caption.parent()->add(std::make_shared<Sprite>(price.picture()));
    icon.setScale(side / std::max({icon.width(), icon.height(), 1.0f}));
    // Reads the caption's place before it moves: the picture is centred 4 beyond the text's left
    // edge, then the caption shifts right by half of the picture's side to make room for it.
    icon.setPosition(caption.x() - caption.textSize().width / 2 - 4, caption.y());
    caption.setPosition(caption.x() + side / 2, caption.y());
    return button;
}

double PurchaseBtn::priceOf(const Value& product, double usual)
{
    double told = product["price"].number();
    if (told > 0) return told;
    return usual > 0 ? usual : STORE_ITEMS::priceOf(product["item_id"].integer());
}

UICommonButton* PurchaseBtn::sell(Node& parent, const Value& product, UICommonButton::Options options,
                                  double usual)
{
    double price = priceOf(product, usual);
    if (price <= 0) return nullptr;
    options.label_str += PurchaseControl::getLocalizationPrice(price);
    return &UICommonButton::create(parent, options);
}
