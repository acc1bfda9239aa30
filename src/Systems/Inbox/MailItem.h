#pragma once

#include "src/Systems/Inbox/InboxControl.h"

class Button;

/// The inbox's row for a gift, and for an event without a row of its own: motif, title, prizes and COLLECT.
class MailItem : public Node {
public:
    /// Of a row with up to two prizes, and of an event's own. Rows lie around their origin.
    static constexpr Size kSize{620, 216};

    explicit MailItem(InboxMail mail);
    static float heightFor(const InboxMail& mail);

private:
    void dress();
    void showPrizes();
    void collect();
    void payOut(const Prize& prize);

    InboxMail mail_;
    Node& root_;
    Button& button_;
};
