/*
 * Checks how tables in tab-separated files become typed rows, and what is said of files that don't
 * fit. A test writes a table into its own folder, builds a Table from it, and looks at the rows,
 * at faults() or at the lines traced. A row type names its table and binds its members to columns,
 * and reading goes on past bad cells, so that one pass gathers all the faults. Some tests put a
 * second folder in front, to stand for tables newer than those the game was built with.
 */
#include "game/core/Table.h"

#include <gmock/gmock.h>

#include <cmath>
#include <filesystem>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "tests/engine/Folder.h"

using namespace testing;

namespace {

// Global because the function given to traceTo captures nothing; SetUp empties it, so that a test
// sees its own lines only.
std::vector<std::string> traced;

// Tables of a folder that lives as long as the test.
class TableTest : public Test {
 protected:
  void SetUp() override {
    std::filesystem::create_directories(folder / "tables");
    readFilesFrom({folder});
    traced.clear();
    traceTo([](std::string_view line) { traced.emplace_back(line); });
  }

  void TearDown() override {
    traceTo(nullptr);
    std::filesystem::remove_all(folder);
  }

  void write(const std::string& name, std::string_view content) {
    ASSERT_TRUE(writeWhole(folder / "tables" / (name + ".tsv"), content));
  }

 private:
  // The process id keeps test runs side by side apart. Tests within one process share the name, so
  // TearDown has to delete the folder.
  std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("tables" + std::to_string(getpid()));
};

struct General : Row {
  // Names the file: tables/general.tsv.
  static constexpr auto TABLE = "general";
  int id = column("id");
  std::string name = column("name");
  double share = column("share");
  Listed<int> seats = column("seats");
  std::array<int, 2> place = column("place");
  Listed<ItemCount> items = column("items");
};

struct GeneralInLine : General {
  // Keeps the order of the file, where General comes sorted by key.
  static constexpr bool AS_IN_FILE = true;
};

struct Horse : Row {
  static constexpr auto TABLE = "horse";
  int id = column("id");
};

// That the program contains this use of table<Horse>() is enough for checkTables to look for the
// file.
[[maybe_unused]] bool hasHorses() { return table<Horse>().size() > 0; }  // nobody calls it

}  // namespace

TEST_F(TableTest, givesEachMemberItsCell) {
  // Items are written in two ways, as an object or as id:count pairs with semicolons, and empty
  // cells give zeros and empty lists. The key may be asked for as a number or as text.
  write("general",
        "id\tname\tshare\tseats\tplace\titems\n"
        "12\t吕布\t0.25\t5,9,0\t478,315\t{\"101\":3,\"9\":\"2\"}\n"
        "13\t\t\t\t\t501:2;502:1;\n");
  const Table<General> generals;
  const General& lvBu = *generals.find(12);
  EXPECT_EQ(lvBu.name, "吕布");
  EXPECT_EQ(lvBu.share, 0.25);
  EXPECT_THAT(lvBu.seats, ElementsAre(5, 9, 0));
  EXPECT_THAT(lvBu.place, ElementsAre(478, 315));
  EXPECT_THAT(lvBu.items, ElementsAre(ItemCount{101, 3}, ItemCount{9, 2}));
  const General& nobody = *generals.find("13");
  EXPECT_EQ(nobody.share, 0);
  EXPECT_THAT(nobody.seats, IsEmpty());
  EXPECT_THAT(nobody.place, ElementsAre(0, 0));
  EXPECT_THAT(nobody.items, ElementsAre(ItemCount{501, 2}, ItemCount{502, 1}));
  EXPECT_EQ(generals.find(14), nullptr);
  EXPECT_THAT(generals.faults(), IsEmpty());
}

TEST_F(TableTest, readsOddNumbers) {
  struct {
    const char* text;
    int whole;
  } const cases[] = {{"", 0}, {"-7", -7}, {"12.9", 12}, {"1,2", 0}, {"12 ", 0}, {"4e9", 0}, {"nan", 0}};
  // A cell must be a number as a whole, so a comma or a trailing space makes it 0. 12.9 loses its
  // fraction, and 4e9 is too large for an int.
  for (const auto& odd : cases) EXPECT_EQ(int(Cell(odd.text)), odd.whole) << odd.text;
  // As a double, what can't be read is NaN, which keeps it apart from a true 0.
  EXPECT_TRUE(std::isnan(double(Cell("1,2"))));
  EXPECT_EQ(int64_t(Cell("1,2")), 0);
  EXPECT_EQ(int64_t(Cell("9007199254740993")), 9007199254740993);  // a double would lose its last digit
}

// As spreadsheets save a table, and databases write nothing.
TEST_F(TableTest, readsWhatOtherProgramsHaveSaved) {
  // Holds a byte order mark, line ends with a carriage return, the word null for an empty cell,
  // and quoted cells in which a doubled quotation mark stands for one.
  write("general",
        "\xEF\xBB\xBFid\tname\tshare\tseats\tplace\titems\r\n"
        "12\t吕布\t\tnull\t\"478,315\"\t501:2\r\n"
        "13\t貂蝉\t\t\t\t\"{\"\"502\"\":1}\"");
  const Table<General> generals;
  ASSERT_EQ(generals.size(), 2);
  EXPECT_EQ(generals.find(12)->name, "吕布");
  EXPECT_THAT(generals.find(12)->seats, IsEmpty());
  EXPECT_THAT(generals.find(12)->place, ElementsAre(478, 315));
  EXPECT_THAT(generals.find(13)->items, ElementsAre(ItemCount{502, 1}));
}

// The one that the game was built with has it in front.
TEST_F(TableTest, findsTheKeyOfANewerTableWhereverItStands) {
  // The table of the first folder stays readable behind the newer one; its header tells which
  // column is the key.
  write("general", "id\tname\tshare\tseats\tplace\titems\n");
  const Folder newer;
  std::filesystem::create_directories(newer / "tables");
  readFilesFirstFrom(newer);
  ASSERT_TRUE(
      writeWhole(newer / "tables/general.tsv", "name\tshare\tid\tseats\n吕布\t\t12\t5\n貂蝉\tx\t13\t6\n"));
  const Table<General> generals;
  EXPECT_EQ(generals.find(13)->name, "貂蝉");
  EXPECT_THAT(generals.find(12)->seats, ElementsAre(5));
  EXPECT_THAT(generals.faults(), Contains("tables/general.tsv, line 3, column share: cannot read \"x\""));
}

// It is what the own table doesn't know and tells the rows apart, or else the first.
TEST_F(TableTest, findsAKeyThatIsCalledOtherwise) {
  write("general", "id\tname\tshare\tseats\tplace\titems\n");
  const Folder newer;
  std::filesystem::create_directories(newer / "tables");
  readFilesFirstFrom(newer);
  // In the first two tables heroId is the one name that the own table doesn't know. In the third
  // remark is unknown as well, but it says old in both rows and can't tell them apart.
  for (const char* theirs : {"heroId\tname\n12\t吕布\n13\t吕布\n", "name\theroId\n吕布\t12\n吕布\t13\n",
                             "remark\theroId\nold\t12\nold\t13\n"}) {
    ASSERT_TRUE(writeWhole(newer / "tables/general.tsv", theirs));
    const Table<General> generals;
    ASSERT_EQ(generals.size(), 2);
    EXPECT_EQ(generals.find(12)->id, 12);
  }
  // Both names are known here, so the first column becomes the key.
  ASSERT_TRUE(writeWhole(newer / "tables/general.tsv", "name\tshare\n吕布\t0.5\n"));
  EXPECT_EQ(Table<General>().find("吕布")->share, 0.5);
}

TEST_F(TableTest, whatATableDoesNotHoldIsEmpty) {
  write("general", "id\tname\tshare\tseats\tplace\titems\n");
  const Table<General> generals;
  // A place outside the table gives an empty row, and one outside a list gives 0 or an empty item,
  // so callers may read on without a check.
  for (const General& nobody : {generals[0], generals.highest(), generals[7]}) {
    EXPECT_EQ(nobody.name, "");
    for (const int seat : {nobody.seats.front(), nobody.seats.back(), nobody.seats[2]}) EXPECT_EQ(seat, 0);
    EXPECT_EQ(nobody.items[0], ItemCount());
  }
}

template <class RowType>
std::string namesIn(const Table<RowType>& table) {
  std::string names;
  for (const RowType& row : table) names += row.name;
  // The names as the loop meets them, then a space and the name in the row with the highest key.
  return names + " " + table.highest().name;
}

TEST_F(TableTest, rowsComeByTheirKeysUnlessTheFileHasAnOrder) {
  write("general",
        "id\tname\tshare\tseats\tplace\titems\n10\ta\t\t\t\t\n1\tb\t\t\t\t\n2\tc\t\t\t\t\n10\td\t\t\t\t\n");
  // The keys are 10, 1, 2 and 10 again. Sorted, they give b, c, d; in the file's order d takes the
  // place where key 10 first stood, hence dbc.
  EXPECT_EQ(namesIn(Table<General>()), "bcd d");
  EXPECT_EQ(namesIn(Table<GeneralInLine>()), "dbc d") << "the later of two rows with one key holds";
}

TEST_F(TableTest, saysOnceWhichColumnsNobodyReads) {
  // General has no member for type, and the tab at the end makes one more column without a name.
  // Two rows still give one line for each.
  write("general", "id\tname\tshare\tseats\tplace\titems\ttype\t\n1\t\t\t\t\t\t5\t\n2\t\t\t\t\t\t\t\n");
  const Table<General> generals;
  EXPECT_THAT(traced,
              ElementsAre(AllOf(HasSubstr("General中缺少表字段：type")), HasSubstr("General中缺少表字段：")));
}

TEST_F(TableTest, whatCannotBeReadIsAFault) {
  // "3o8" is a fault as an id but not as a name. In 1,,l the empty part passes and the letter
  // alone is named, while for items the whole cell is quoted. 9999999999 doesn't fit into an int.
  write("general",
        "id\tname\tshare\tseats\tplace\titems\n"
        "3o8\t3o8\t\t\t\t\n2\t\t2,500\t1,,l\t1,2\t\n9999999999\t\t\t\t\t1:2;3:1o0;\n4\t\t\t\t\t{\"101\":}\n");
  const auto fault = [](int line, const std::string& column, const std::string& text) {
    return "tables/general.tsv, line " + std::to_string(line) + ", column " + column + ": cannot read \"" +
           text + "\"";
  };
  EXPECT_THAT(Table<General>().faults(),
              ElementsAre(fault(2, "id", "3o8"), fault(3, "share", "2,500"), fault(3, "seats", "l"),
                          fault(4, "id", "9999999999"), fault(4, "items", "1:2;3:1o0;"),
                          fault(5, "items", "{\"101\":}")));
}

TEST_F(TableTest, saysOnceThatARowIsMissing) {
  write("general", "id\tname\tshare\tseats\tplace\titems\n1\t\t\t\t\t\n");
  const Table<General> generals;
  // The second search for 7 stays silent, and 0 means that no row is meant. ifAny is for keys that
  // may be absent and says nothing either.
  for (const int id : {7, 7, 0}) EXPECT_EQ(generals.find(id), nullptr);
  EXPECT_EQ(generals.ifAny(8), nullptr);
  EXPECT_THAT(traced, ElementsAre("general has no row 7"));
}

TEST_F(TableTest, namesWhatIsMissing) {
  EXPECT_THAT(Table<General>().faults(), ElementsAre("tables/general.tsv is missing"));
  write("general", "id\tname\tshare\tplace\titems\n1\t\t\t\t\n2\t\t\n");
  EXPECT_THAT(Table<General>().faults(), ElementsAre("tables/general.tsv, line 3: 3 cells for 5 columns",
                                                     "tables/general.tsv has no column \"seats\""));
}

TEST_F(TableTest, saysThatAFileHasBeenCut) {
  const std::string whole = "id\tname\tshare\tseats\tplace\titems\n1\t\t\t\t\t1:25\n";
  // Without the last two characters 1:25 becomes 1:2, which reads well but is wrong. The missing
  // line end is the one sign of it, so a table has to end with one.
  for (const size_t lost : {1, 2}) {  // a line's end, or half a number with it
    write("general", whole.substr(0, whole.size() - lost));
    EXPECT_THAT(Table<General>().faults(), ElementsAre("tables/general.tsv, line 2: breaks off"));
  }
}

TEST_F(TableTest, isCheckedWhereverTheProgramCouldAskForIt) {
  // general.tsv is missing too but isn't named: General is used here through Table alone, never
  // through table().
  EXPECT_EQ(checkTables().missing, "tables/horse.tsv is missing\n");
}

TEST_F(TableTest, unreadableItemsAreNoneAndALineInTheLog) {
  EXPECT_THAT(itemCounts("{\"101\":}"), IsEmpty());
  EXPECT_THAT(itemCounts("{\"101\":[1]}"), IsEmpty());
  // One line for each of the two texts.
  EXPECT_EQ(traced.size(), 2);
}

TEST_F(TableTest, aRowMadeByHandIsEmpty) {
  // Without a table behind the row, column() gives empty cells, so the members not set here become
  // 0 or empty.
  const General general{.name = "赵云"};
  EXPECT_EQ(general.id, 0);
  EXPECT_EQ(general.name, "赵云");
}
