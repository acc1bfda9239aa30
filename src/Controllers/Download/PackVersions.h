#pragma once

#include "src/Controllers/Download/DownloadTypes.h"

#include <vector>

/// What is known of packs' versions: the commit of each one installed here, and the packs that this program
/// came with, from the table "ResVersion".
class PackVersions {
public:
    PackVersions();

    /// The commit of the content installed last, empty when none is known.
    std::string commit(const Res& res) const;
    void setCommit(const Res& res, const std::string& commit);

    /// Loads the list of packs that the program came with. Until then none counts as shipped.
    void initPackageVersions();
    bool isShipped(const Res& res) const { return shipped_.contains(res); }
    /// "unknow" when it was not shipped or names no commit.
    std::string shippedCommit(const Res& res) const;
    /// Shipped, and never to be checked or downloaded.
    bool isExempt(const Res& res) const;

    struct Item {
        Res res;
        int version = 0;
        std::string commit;
        std::string path; // in the program's own resources, below "res/"
    };
    /// The packs shipped with this program; during a store review, also those listed for the review.
    std::vector<Item> items() const;
    const Item* itemOf(const Res& res) const;

    /// The zip that brings the pack to its newest version: the difference from this commit, or when it is
    /// empty the full one.
    struct Step {
        std::string from;
        double size = 0;
    };
    Step nextStep(const Res& res, const RES_CONFIG& entry) const;

private:
    using Section = std::map<Res, Item>;
    const Section& running() const;

    std::map<std::string, Section> sections_; // by version code of the program, and "review"
    std::map<Res, std::string> shipped_;
};
