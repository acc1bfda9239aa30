/*
 * Lays out one inbox row and lets the player collect its prizes. The number of prizes decides
 * whether they lie beside the button or in lines above it, and height, well, title and button
 * position all follow from that one choice. A tap runs collect, which asks InboxControl for the
 * prizes, and payOut then shows the outcome.
 */
#include "src/Systems/Inbox/MailItem.h"

#include "engine/draw/NineSlice.h"
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/CollectInTurn.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/UICommonButton.h"

namespace {

constexpr float kPrizeCell = 104;
constexpr size_t kPrizesBeside = 2, kPrizesInLine = 4;

/// 0 when the prizes fit beside the button.
int linesAboveButton(const Rewards& prizes)
{
    // Two prizes give 0, three or four give 1, five give 2. An empty list stops at the first test,
    // so the unsigned subtraction cannot wrap.
    return prizes.size() <= kPrizesBeside ? 0 : static_cast<int>((prizes.size() - 1) / kPrizesInLine + 1);
}

ActivityLook lookOfMail(const InboxMail& mail)
{
    // The look comes from the mail's activity, but a request that carries a gift_id gets the gift
    // motifs instead.
    ActivityLook look = ActivityLook::of(mail.activityName);
    if (mail.request.has("gift_id")) {
        look.motif = "gift";
        look.secondMotif = "mail";
    }
    return look;
}

const ClassRegistry::Entry genericMailItem("Systems/Activity/Generic/MailItem", [](const Value& told,
                                                                                   const Once<>&) {
    return std::make_shared<MailItem>(InboxControl::mailOfEvent(told["activity_name"].text()));
});

} // namespace

// The button is created inside root_, so root_ has to stay declared before button_ in the class.
MailItem::MailItem(InboxMail mail)
    : mail_(std::move(mail)),
      root_(add(CreatorUITools::getInstance().createUi("inbox/ui/mail_item")).need("root")),
      button_(UICommonButton::create(root_.need("collect_node"), {"COLLECT", [this] { collect(); }, 3}))
{
    root_.need<Label>("title").setText(mail_.title);
    root_.need("collect_node.check").setVisible(false);
    dress();
    showPrizes();
}

// One line of prizes gives 216 + 104 - 24 = 296, two give 400. It is static, so the height can be
// known before a row exists, and it must agree with what showPrizes lays out.
float MailItem::heightFor(const InboxMail& mail)
{
    int lines = linesAboveButton(mail.prizes());
    return kSize.height + (lines == 0 ? 0 : kPrizeCell * static_cast<float>(lines) - 24);
}

void MailItem::dress()
{
    constexpr Vec2 kMotifAt{-216, 4};
    Node& dress = root_.need("dress");
    ActivityLook look = lookOfMail(mail_);
    Size size{kSize.width, heightFor(mail_)};
    ActivityDress::addBackdrop(dress, look, {size.width - 16, size.height - 16}, kMotifAt, 300);
    dress.add(std::make_shared<NineSlice>("activity_common/nopack/poster_frame.png")).setSize(size);
    ActivityDress::addMotifs(dress, look, kMotifAt, 140);
}

void MailItem::showPrizes()
{
    constexpr float kWellLeft = -139, kRim = 8, kWellTop = 36;
    Rewards prizes = mail_.prizes();
    int lines = linesAboveButton(prizes);
    float grown = (heightFor(mail_) - kSize.height) / 2; // upwards, and as much downwards
    // Without lines the well is 224 by 120 with its middle at (-27, -24). With one line it is 432
    // by 120, grown is 40, and the middle moves to (77, 16).
    Size well{kPrizeCell * static_cast<float>(lines == 0 ? kPrizesBeside : kPrizesInLine) + 2 * kRim,
              kPrizeCell * static_cast<float>(std::max(1, lines)) + 2 * kRim};
    Vec2 middle{kWellLeft + well.width / 2, kWellTop + grown - well.height / 2};
    root_.need("well").setSize(well);
    for (const char* part : {"well", "prizes"}) root_.need(part).setPosition(middle);
    CommonRewardLayout::fill(root_.need("prizes"), prizes,
                             {.cell = {.size = kPrizeCell}, .spacing = 0, .perLine = kPrizesInLine});
    Node& title = root_.need("title");
    title.setPosition(title.position() + Vec2{0, grown});
    // With one line the button goes to y = 16 - 60 - 44 = -88, below the well.
    if (lines > 0) root_.need("collect_node").setPosition(middle.x, middle.y - well.height / 2 - 44);
}

void MailItem::collect()
{
    button_.setEnabled(false);
    auto& inbox = InboxControl::getInstance();
    // The reply can come after the row is gone, so the callback holds a handle and checks it.
    auto answered = [self = Handle<MailItem>(*this)](const Prize& prize) {
        if (self) self->payOut(prize);
    };
    collectInTurn(
        *this, [&inbox] { return inbox.isCollecting(); },
        [this, &inbox, answered] {
            inbox.collect(mail_, {answered, [answered] { answered({}); }});
        });
}

void MailItem::payOut(const Prize& prize)
{
    // After a refusal the button works again. Otherwise the check mark takes its place for good.
    if (prize.isRefused()) return button_.setEnabled(true);
    button_.setVisible(false);
    ActionTools::scaleShow(root_.need("collect_node.check"));
    prize.flyFrom(root_.need("prizes"));
}
