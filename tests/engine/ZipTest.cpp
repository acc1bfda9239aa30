/*
 * Packs small archives, spoils them in their raw bytes or through libzip, and checks that
 * unpacking refuses them with a message and leaves no files behind. The good path is covered as
 * well: an archive is unpacked into a staging folder, and moveOver() then lays that over an
 * existing pack. Packing must also give the same bytes for the same files.
 */
#include "engine/io/Zip.h"
#include "engine/core/Clock.h"
#include "engine/core/Digest.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

#include <zip.h>

#include <sys/stat.h>

namespace {

// Each test has a folder of its own, so a listing of it shows exactly what an unpacking left
// there.
class ZipTest : public testing::Test {
protected:
    std::string path(const std::string& name) { return folder + "/" + name; }
    // A file that is absent reads as "missing", which keeps it apart from an empty one.
    std::string content(const std::string& name) { return Files::readPath(path(name)).value_or("missing"); }
    /// Packs the files, lets a name be changed as no honest packer would, and unpacks them.
    std::string unpackWith(const std::map<std::string, std::string>& files, const std::string& name,
                           const std::string& changed, uint64_t most = Zip::kMost)
    {
        EXPECT_TRUE(Zip::pack(files, path("a.zip")));
        // Works on the raw bytes, so a name changes wherever the archive repeats it. The new text
        // must be as long as the old, or the lengths and offsets stored in the archive no longer
        // fit.
        std::string archive = replaceAll(*Files::readPath(path("a.zip")), name, changed);
        Files::writePath(path("a.zip"), archive);
        return Zip::unpack(path("a.zip"), path("staging"), most);
    }

    std::string folder = Files::temporaryFolder("zip");
};

TEST_F(ZipTest, refusesHostileEntriesAndLeavesNothing)
{
    // The names put in for "b/c/evil" have 8 characters like it. They climb out of the folder,
    // begin at a root or a drive, use backslashes, or repeat the name of the first entry.
    std::map<std::string, std::string> files = {{"aaaaaaaa", "1"}, {"b/c/evil", "2"}, {"dddddddd", "3"}};
    for (const char* name : {"../../xx", "b/../../", "/tmp/xxx", "b\\..\\xxx", "C:/xxxxx", "aaaaaaaa"}) {
        std::string error = unpackWith(files, "b/c/evil", name);
        EXPECT_NE(error.find(name), std::string::npos) << name << ": " << error;
        // Just the archive is left: even entries that were in order must not stay behind when
        // another is refused.
        EXPECT_EQ(Files::listPath(folder), std::vector<std::string>{"a.zip"}) << name;
    }
    // The same files with their names unchanged do unpack, so it was the names that were refused.
    EXPECT_EQ(unpackWith(files, "", ""), "");
    EXPECT_EQ(content("staging/b/c/evil"), "2");
}

TEST_F(ZipTest, refusesLinks)
{
    ASSERT_TRUE(Zip::pack({{"link", "/etc/hostname"}}, path("a.zip")));
    zip_t* zip = zip_open(path("a.zip").c_str(), 0, nullptr);
    // The upper 16 bits of the attributes hold the Unix mode, so this marks the entry as a
    // symbolic link, whose content would be its target. It is written at zip_close().
    zip_file_set_external_attributes(zip, 0, 0, ZIP_OPSYS_UNIX, (S_IFLNK | 0777u) << 16);
    ASSERT_EQ(zip_close(zip), 0);
    EXPECT_EQ(Zip::unpack(path("a.zip"), path("staging")), "entry \"link\" is a link");
}

TEST_F(ZipTest, stopsABombWhateverItSaysOfItsSize)
{
    std::map<std::string, std::string> files = {{"bomb", std::string(10'000'000, 'x')}};
    // 10'000'000 is 0x00989680, stored with the lowest byte first; the lie says 16 instead. The
    // length 4 is given because of the zero bytes.
    std::string size("\x80\x96\x98\x00", 4), lie("\x10\x00\x00\x00", 4);
    // With the true size the entry can be refused from what it says; with the lie the limit has to
    // hold while the bytes come out.
    for (const std::string& said : {size, lie}) {
        EXPECT_NE(unpackWith(files, size, said, 1'000'000), "");
        EXPECT_FALSE(Files::readPath(path("staging/bomb")));
    }
    // A limit of exactly the size lets the file through.
    EXPECT_EQ(unpackWith(files, "", "", 10'000'000), "");
}

TEST_F(ZipTest, writesNothingOfAPackageWithTooManyEntries)
{
    // The loop goes on while the count is at most kMostEntries, so it ends with one file too many.
    std::map<std::string, std::string> files;
    while (files.size() <= Zip::kMostEntries) files[std::to_string(files.size())] = "";
    EXPECT_EQ(unpackWith(files, "", ""), "too many entries");
    EXPECT_EQ(Files::listPath(folder), std::vector<std::string>{"a.zip"});
}

TEST_F(ZipTest, refusesDamagedArchives)
{
    std::string letters;
    // Digits that vary this much do not shrink to almost nothing, so the middle byte of the
    // archive lies in the packed data.
    for (int i = 0; i < 5000; ++i) letters += std::to_string(i * i % 977);
    ASSERT_TRUE(Zip::pack({{"a", letters}}, path("whole.zip")));
    std::string whole = *Files::readPath(path("whole.zip"));
    std::string flipped = whole;
    flipped[whole.size() / 2] ^= 1;
    // One bit flipped, the second half cut off along with the directory that a zip has at its end,
    // and something that is no zip at all.
    for (const std::string& archive : {flipped, whole.substr(0, whole.size() / 2), std::string("<html>")}) {
        Files::writePath(path("a.zip"), archive);
        EXPECT_NE(Zip::unpack(path("a.zip"), path("staging")), "");
    }
}

TEST_F(ZipTest, movesADifferenceOverWhatIsThereAlsoAfterAKill)
{
    // "icons" is a file here and a folder in the second archive, so moving over must replace the
    // one by the other.
    std::map<std::string, std::string> whole = {{"ui/a", "old"}, {"ui/b", "old"}, {"icons", "a file"}};
    ASSERT_TRUE(Zip::pack(whole, path("whole.zip")));
    ASSERT_TRUE(Zip::pack({{"ui/a", "new"}, {"icons/x", "new"}, {"z", "new"}}, path("part.zip")));
    ASSERT_EQ(Zip::unpack(path("whole.zip"), path("staging")), "");
    ASSERT_TRUE(Zip::moveOver(path("staging"), path("pack")));

    // A killed run left half of its work.
    Files::writePath(path("staging/rest"), "of an archive that never came whole");
    // This file was already moved when the run ended, while "rest" still lies in staging. The next
    // unpacking must clear staging, or "rest" would get into the pack.
    Files::writePath(path("pack/ui/a"), "new");

    // An empty error means success, so this start value shows whether the callback ran at all.
    std::string error = "not told";
    Zip::unpack(path("part.zip"), path("staging"), [&](const std::string& told) { error = told; });
    Clock::useVirtual(0);
    // The result is expected within a frame of the Stage, so one is run by hand; the callback
    // writes to the local above.
    Stage::shared().frame(0);
    ASSERT_EQ(error, "");
    ASSERT_TRUE(Zip::moveOver(path("staging"), path("pack")));
    // "ui/b" is not in the second archive and stays as it was: a difference adds and replaces but
    // removes nothing that it does not clash with.
    EXPECT_EQ(join(Files::listPath(path("pack")), " "), "icons/x ui/a ui/b z");
    EXPECT_EQ(content("pack/ui/a") + content("pack/ui/b") + content("pack/icons/x"), "newoldnew");
    EXPECT_EQ(content("staging/rest"), "missing");
}

TEST_F(ZipTest, packsTheSameFilesIntoTheSameBytes)
{
    std::map<std::string, std::string> files = {{"b", "2"}, {"a/c", "1"}};
    ASSERT_TRUE(Zip::pack(files, path("1.zip")));
    // Zip entries carry a local time without a zone, so a stamp made from a fixed moment would
    // differ in Tokyo and change the digest. tzset() makes the new zone take effect.
    setenv("TZ", "Asia/Tokyo", 1);
    tzset();
    ASSERT_TRUE(Zip::pack(files, path("2.zip")));
    unsetenv("TZ");
    tzset();
    EXPECT_EQ(Digest::sha256File(path("1.zip")), Digest::sha256File(path("2.zip")));
    EXPECT_EQ(Digest::sha256File(path("none")), "");
    EXPECT_EQ(Digest::md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

} // namespace
