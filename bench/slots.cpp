// Plays ten million spins of Grimvale on the server's rules and prints what players get and meet. Whoever
// changes a strip, a chance or a payout in server/slots/ looks here first.

#include "bench/GrimvaleSession.h"

#include <algorithm>
#include <cstdio>
#include <future>
#include <thread>
#include <utility>

namespace {

// Split evenly among the cores, and the division drops a remainder: 12 cores play 833,333 spins
// each. That is why the figures divide by the spins really made and not by this number.
constexpr int64_t kSpins = 10'000'000;
/// A player's coins, in bets, and the spins that he would like to make of them.
constexpr int kPurse = 100, kVisit = 250;

/// What one core has played.
struct Share {
    GrimvaleSession session;
    std::vector<int64_t> droughts = {}; // spins from one feature to the next
    int64_t visits = 0, emptied = 0;    // of newcomers
};

// The first drought counts from the start of the share. The spins after its last feature are left
// out, since that drought has not ended.
Share play(uint64_t seed, int64_t spins)
{
    Share share{GrimvaleSession(seed)};
    int64_t last = 0;
    for (int64_t features = 0; share.session.spins < spins;) {
        share.session.spin();
        // A running total is compared, so two features met in one spin would end one drought and
        // not two.
        if (share.session.features() == features) continue;
        features = share.session.features();
        // Features at spins 120 and 300 give droughts of 120 and 180, since exchange() returns the
        // old place while it stores the new one.
        share.droughts.push_back(share.session.spins - std::exchange(last, share.session.spins));
    }
    return share;
}

/// Each visit begins with a new purse, and at a bet that was not played yet.
Share playAsNewcomers(uint64_t seed, int64_t spins)
{
    Share share{GrimvaleSession(seed)};
    // The count is looked at between visits only, so the last visit is played to its end even if
    // the share gets larger than asked for.
    for (; share.session.spins < spins; ++share.visits) {
        share.session.changeBet();
        double purse = kPurse;
        bool isEmpty = false;
        for (int i = 0; i < kVisit; ++i) {
            purse += share.session.spin() - 1;
            // Once empty, a visit stays counted so, even if later wins refill the purse. It is
            // still played to its end, with a purse that may fall below 0, so the return covers
            // whole visits.
            isEmpty |= purse < 1;
        }
        share.emptied += isEmpty;
    }
    return share;
}

// Fills neither droughts nor visits, so print() and printNewcomers() have nothing to divide by
// here. Use it for figures of the session, such as back().
Share playBoosted(uint64_t seed, int64_t spins)
{
    Share share{GrimvaleSession(seed, true)};
    while (share.session.spins < spins) share.session.spin();
    return share;
}

/// The figures of all cores.
class Figures {
public:
    // Returns when every core has finished. The seeds are 1, 2, 3 and so on, so the split depends
    // on nothing but the number of cores.
    explicit Figures(Share (*play)(uint64_t seed, int64_t spins))
    {
        // hardware_concurrency() may return 0 when the number is unknown.
        unsigned cores = std::max(1u, std::thread::hardware_concurrency());
        std::vector<std::future<Share>> running;
        for (unsigned i = 0; i < cores; ++i)
            running.push_back(std::async(std::launch::async, play, i + 1, kSpins / cores));
        for (auto& share : running) shares_.push_back(share.get());
    }
    template <class Read>
    double sum(Read read) const
    {
        double all = 0;
        for (const Share& share : shares_) all += static_cast<double>(read(share));
        return all;
    }
    double spins() const
    {
        return sum([](const Share& share) { return share.session.spins; });
    }
    double back() const
    {
        return 100 * sum([](const Share& share) { return share.session.paid(); }) / spins();
    }
    std::vector<int64_t> droughts() const
    {
        std::vector<int64_t> all;
        for (const Share& share : shares_)
            all.insert(all.end(), share.droughts.begin(), share.droughts.end());
        // The order makes an index into the list a share of all droughts, which print() relies on.
        std::ranges::sort(all);
        return all;
    }

private:
    std::vector<Share> shares_;
};

void print(const Figures& figures)
{
    double spins = figures.spins();
    printf("%.1f million spins\n", spins / 1e6);
    printf("return %28.2f %%\n", figures.back());
    printf("  reels %27.2f %%\n",
           100 * figures.sum([](const Share& share) { return share.session.fromReels; }) / spins);
    for (int type = 1; type <= 5; ++type) {
        auto games = [type](const Share& share) {
            auto found = share.session.freeGames.find(type);
            // A core that did not meet this type has no entry, and a const map cannot add one.
            return found == share.session.freeGames.end() ? GrimvaleSession::FreeGames{} : found->second;
        };
        double won = figures.sum([&](const Share& share) { return games(share).won; });
        double paid = figures.sum([&](const Share& share) { return games(share).paid; });
        printf("  free games of type %d %12.2f %%, each %5.0f spins, %.0f bets\n", type, 100 * paid / spins,
               spins / won, paid / won);
    }
    double grands = figures.sum([](const Share& share) { return share.session.grands; });
    double wheels = figures.sum([](const Share& share) { return share.session.wheels; });
    printf("  grand jackpot %19.2f %%, each %5.0f spins; the wheel each %.0f\n",
           100 * grands * Grimvale::kGrandBets / spins, spins / grands, spins / wheels);
    printf("a hit in %26.2f %%\n",
           100 * figures.sum([](const Share& share) { return share.session.hits; }) / spins);
    std::vector<int64_t> droughts = figures.droughts();
    auto drought = [&](double part) {
        // Of 1000 sorted droughts, 0.9 reads index 900. The part must be below 1 and the list must
        // not be empty.
        return static_cast<int>(droughts[static_cast<size_t>(part * static_cast<double>(droughts.size()))]);
    };
    printf("a feature each %20.1f spins; half within %d, one in ten after more than %d, in a hundred %d\n",
           spins / static_cast<double>(droughts.size()), drought(0.5), drought(0.9), drought(0.99));
}

void printNewcomers(const Figures& figures)
{
    double emptied = figures.sum([](const Share& share) { return share.emptied; });
    double visits = figures.sum([](const Share& share) { return share.visits; });
    printf("newcomers get back %16.2f %%\n", figures.back());
    printf("a purse of %d bets is empty %7.2f %% of the times before %d spins are made\n", kPurse,
           100 * emptied / visits, kVisit);
}

} // namespace

int main()
{
    // Each run waits for its cores before the next begins, so the runs do not compete for them.
    print(Figures(play));
    printNewcomers(Figures(playAsNewcomers));
    printf("return with Zezu Rerez %12.2f %%\n", Figures(playBoosted).back());
    return 0;
}
