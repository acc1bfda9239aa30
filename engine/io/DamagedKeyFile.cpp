/*
 * Salvages key and text pairs from an SQLite file without asking SQLite. Pages holds the whole
 * file in memory, takes the page size from its header and collects the numbers of free pages;
 * entries() then goes through the other pages one by one. It doesn't follow the tree from its
 * root, so a damaged page can't hide those below it. Reads beyond a page or record throw
 * std::out_of_range, which is caught per entry, so that one bad entry costs no other.
 */
#include "engine/io/DamagedKeyFile.h"

#include "engine/io/Files.h"

#include <cstdint>
#include <set>
#include <stdexcept>
#include <string_view>

namespace {

// The entries lie in the pages of one index (https://sqlite.org/fileformat2.html). No other table has such
// pages.
constexpr uint64_t kInnerPage = 2, kLeafPage = 10;
// The page size holds for files whose header is lost or names no power of two from 512 on.
constexpr size_t kUsualPageSize = 4096, kNumber = 4; // bytes

// The first byte weighs most: 0x10 0x00 gives 4096. Both substr() and at() check their range, so
// damaged offsets end in std::out_of_range instead of reading elsewhere.
uint64_t bigEndian(std::string_view bytes, size_t at, size_t count)
{
    uint64_t value = 0;
    for (size_t i = 0; i < count; ++i)
        value = value << 8 | static_cast<unsigned char>(bytes.substr(at).at(i));
    return value;
}

/// Takes a number of variable length from the front.
uint64_t takeNumber(std::string_view& bytes)
{
    // Each byte brings 7 bits, and a set high bit says that another follows: 0x81 0x00 is 1 * 128
    // + 0 = 128. Eight bytes that all have it set are refused.
    uint64_t value = 0;
    for (int i = 0; i < 8; ++i) {
        auto byte = static_cast<unsigned char>(bytes.at(0));
        bytes.remove_prefix(1);
        value = value << 7 | (byte & 0x7f);
        if (byte < 0x80) return value;
    }
    throw std::out_of_range("a number that is too long");
}

// Odd types from 13 on are texts of (type - 13) / 2 bytes: type 23 announces 5. The result points
// into the caller's bytes and lives no longer than they do.
std::string_view takeText(std::string_view& bytes, uint64_t type)
{
    if (type < 13 || type % 2 == 0 || (type - 13) / 2 > bytes.size()) throw std::out_of_range("not a text");
    std::string_view text = bytes.substr(0, (type - 13) / 2);
    bytes.remove_prefix(text.size());
    return text;
}

/// Whatever reads beyond the end of something throws std::out_of_range.
class Pages {
public:
    explicit Pages(std::string file) : file_(std::move(file))
    {
        if (!file_.starts_with("SQLite format 3")) return;
        size_t size = bigEndian(file_, 16, 2);
        if (size >= 512 && (size & (size - 1)) == 0) size_ = size;
        findFree();
    }

    // Pages count from 1, and the first is left out, as it begins with the file's header. Of a key
    // that turns up twice, emplace() keeps the one from the lower page.
    std::map<std::string, std::string> entries() const
    {
        std::map<std::string, std::string> entries;
        for (uint64_t number = 2; number <= file_.size() / size_; ++number)
            if (!free_.contains(number)) readEntries(page(number), entries);
        return entries;
    }

private:
    std::string_view page(uint64_t number) const
    {
        if (number == 0 || number > file_.size() / size_) throw std::out_of_range("no such page");
        return std::string_view(file_).substr((number - 1) * size_, size_);
    }

    /// Pages without use still hold old entries.
    void findFree()
    {
        try {
            uint64_t list = bigEndian(file_, 32, kNumber);
            // Each page of the list holds the number of the next one, a count, and then that many
            // numbers of free pages, four bytes each. A list that leads back to itself ends here,
            // as insert() finds the number known.
            while (list != 0 && free_.insert(list).second) {
                std::string_view numbers = page(list);
                uint64_t count = bigEndian(numbers, kNumber, kNumber);
                for (uint64_t i = 0; i < count; ++i)
                    free_.insert(bigEndian(numbers, (i + 2) * kNumber, kNumber));
                list = bigEndian(numbers, 0, kNumber);
            }
        } catch (const std::out_of_range&) { // the rest of the list is damaged
        }
    }

    void readEntries(std::string_view page, std::map<std::string, std::string>& entries) const
    {
        uint64_t kind = bigEndian(page, 0, 1);
        if (kind != kInnerPage && kind != kLeafPage) return;
        // Cells of inner pages begin with the number of a child page, and the header of such pages
        // is four bytes longer too. So the offset of cell 1 lies at 10 in a leaf and at 14 in an
        // inner page.
        size_t child = kind == kInnerPage ? kNumber : 0;
        // A page has no room for more offsets of two bytes than this, whatever a damaged count
        // says.
        uint64_t count = std::min<uint64_t>(bigEndian(page, 3, 2), size_ / 2);
        for (uint64_t i = 0; i < count; ++i) {
            try {
                readEntry(page.substr(bigEndian(page, 8 + child + 2 * i, 2)).substr(child), entries);
            } catch (const std::out_of_range&) { // this one is damaged
            }
        }
    }

    void readEntry(std::string_view cell, std::map<std::string, std::string>& entries) const
    {
        uint64_t size = takeNumber(cell);
        // Keeps a damaged size from making gather() collect more than the file can hold.
        if (size > file_.size()) throw std::out_of_range("too long");
        std::string record = gather(cell, size);
        std::string_view rest = record;
        size_t head = takeNumber(rest);
        uint64_t keyType = takeNumber(rest), textType = takeNumber(rest);
        // The head counts its own size and the two types. Key "ab" with text "xyz" is 03 11 13 and
        // five letters: types 17 and 19, head 3. Any other head means more or fewer columns.
        if (record.size() - rest.size() != head) throw std::out_of_range("not a key and a text");
        std::string_view key = takeText(rest, keyType), text = takeText(rest, textType);
        if (rest.empty()) entries.emplace(key, text);
    }

    /// A long record begins in its cell and goes on in pages of its own.
    std::string gather(std::string_view cell, size_t size) const
    {
        // With pages of 4096 bytes, `most` is 1002 and `least` 489. A record of 5000 bytes keeps
        // 489 + 4511 % 4092 = 908 in its cell, and the other 4092 fill one page exactly. One of
        // 2000 would come to 2000, which is over `most`, so 489 stay.
        size_t most = (size_ - 12) * 64 / 255 - 23, least = (size_ - 12) * 32 / 255 - 23;
        if (size <= most) return std::string(cell.substr(0, size));
        size_t here = least + (size - least) % (size_ - kNumber);
        if (here > most) here = least;
        std::string record(cell.substr(0, here));
        uint64_t next = bigEndian(cell, here, kNumber);
        // Each round adds at least one byte, so even a chain that runs in a circle ends; one that
        // stops early leads to page 0, which throws.
        while (record.size() < size) {
            std::string_view more = page(next);
            record += more.substr(kNumber, size - record.size());
            next = bigEndian(more, 0, kNumber);
        }
        return record;
    }

    std::string file_;
    size_t size_ = kUsualPageSize;
    std::set<uint64_t> free_;
};

} // namespace

std::map<std::string, std::string> readDamagedKeyFile(const std::string& path)
{
    return Pages(Files::readPath(path).value_or("")).entries();
}
