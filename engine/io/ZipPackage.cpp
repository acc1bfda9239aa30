/*
 * Brings a package in steps, each started by the callback of the one before: version file,
 * download, then checking, unpacking and moving in a worker. Every outcome that is reported goes
 * through end(), where code 0 means success. The stored version is cleared before the unpacking
 * and written again only at the end, so an interrupted update is repeated.
 */
#include "engine/io/ZipPackage.h"

#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/Scheduler.h"
#include "engine/core/Text.h"
#include "engine/core/Workers.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/io/Zip.h"

namespace {

// Code 0 stands for success.
struct Fault {
    int code = 0;
    std::string text;
};

/// For a worker.
Fault unpackChecked(const std::string& archive, const std::string& digest, const std::string& staging,
                    const std::string& folder)
{
    if (Digest::sha256File(archive) != digest) return {ZipPackage::Forged, "is not what its digest says"};
    std::string fault = Zip::unpack(archive, staging);
    if (!fault.empty()) return {ZipPackage::NotInstalled, fault};
    if (!Zip::moveOver(staging, folder)) return {ZipPackage::NotInstalled, "cannot be moved into place"};
    return {};
}

/// The digest that a version file gives for a zip, "" when it has none.
std::string digestOf(const std::vector<std::string>& lines, const std::string& zip)
{
    // A line has 64 hexadecimal digits, two characters between, and the name from position 66 on.
    // For "inbox.zip" that makes 75 characters; a line of 66 or fewer has no name.
    for (const std::string& line : lines)
        if (line.size() > 66 && trim(line.substr(66)) == zip) return line.substr(0, 64);
    return {};
}

// A status such as 404 is passed on as it is; from 400 up it can't be mistaken for one of the
// package's own codes.
int codeOf(const std::string& address, const Http::Reply& reply)
{
    logs::warn(address + ": " + reply.error);
    return reply.status >= 400 ? reply.status : ZipPackage::NotReceived;
}

} // namespace

ZipPackage::ZipPackage(std::string zipAddress, std::string versionAddress, std::string folder)
    : zipAddress_(std::move(zipAddress)), versionAddress_(std::move(versionAddress)),
      folder_(std::move(folder))
{
    // The archive lies beside the staging folder, not in it, because unpacking empties that folder
    // first.
    staging_ = Files::inHome("arriving/" + Digest::md5(zipAddress_));
    archive_ = staging_ + ".zip";
}

ZipPackage::~ZipPackage()
{
    // The transfer's callbacks hold a bare pointer to this package.
    Http::shared().cancel(transfer_);
}

std::string ZipPackage::versionKey(const std::string& versionAddress)
{
    return Digest::md5("current-version-code" + versionAddress);
}

void ZipPackage::deleteVersion()
{
    Store::shared().set(versionKey(versionAddress_), "");
}

void ZipPackage::update()
{
    transfer_ =
        Http::shared().get(versionAddress_, [this](const Http::Reply& reply) { onVersionFile(reply); });
}

void ZipPackage::onVersionFile(const Http::Reply& reply)
{
    if (!reply.good()) return end(codeOf(versionAddress_, reply));
    auto lines = split(reply.body, '\n');
    version_ = trim(lines.front());
    if (version_.empty() || version_.size() > 200) return end(BadVersionFile);
    if (version_ == Store::shared().text(versionKey(versionAddress_))) return end(NoNewVersion);
    digest_ = digestOf(lines, zipAddress_.substr(zipAddress_.rfind('/') + 1));
    fetch();
}

void ZipPackage::fetch()
{
    Http::Download options;
    options.timeout = timeout_;
    options.progress = [this](double received, double total) {
        // Called through a copy, as the callback may destroy the package and its own function with
        // it. 50 of 200 bytes give 25 percent, an unknown total gives 0.
        auto tell = onProgress;
        if (tell) tell(total > 0 ? received * 100 / total : 0, received, total);
    };
    options.done = [this](const Http::Reply& reply) {
        if (reply.good()) return install();
        end(codeOf(zipAddress_, reply));
    };
    transfer_ = Http::shared().download(zipAddress_, archive_, std::move(options));
}

void ZipPackage::install()
{
    deleteVersion(); // until all of the new one is in place
    if (delay <= 0) return unpack();
    Scheduler::shared().after(delay, [self = Handle<ZipPackage>(*this)] {
        if (self) self->unpack();
    });
}

void ZipPackage::unpack()
{
    auto fault = std::make_shared<Fault>();
    // The worker gets copies of the paths and no pointer to the package, which may be gone before
    // the work is done.
    auto work = [fault, archive = archive_, digest = digest_, staging = staging_, folder = folder_] {
        *fault = unpackChecked(archive, digest, staging, folder);
        Files::removePath(archive);
        Files::removePath(staging);
    };
    Workers::shared().run(work, [fault, self = Handle<ZipPackage>(*this)] {
        // Files may have changed even when the package no longer exists, so this comes before that
        // check.
        Files::forgetFound();
        if (!self) return;
        if (fault->code) logs::warn("package " + self->zipAddress_ + " " + fault->text);
        self->end(fault->code);
    });
}

void ZipPackage::end(int code)
{
    // Stored before the callback, after which no member may be touched.
    if (code == 0) Store::shared().set(versionKey(versionAddress_), version_);
    auto error = onError;
    auto success = onSuccess;
    if (code ? !error : !success) return;
    code ? error(code) : success();
}
