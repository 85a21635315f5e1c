/*
 * Opens databases in scratch folders and checks the steps that build them. An old file must end
 * with the same columns as a new one and keep its rows, steps that have run must not change, and a
 * file of a higher version must be refused.
 */
#include "server/database.h"

#include <gtest/gtest.h>
#include <sqlite3.h>

#include "server/folder.h"
#include "server/secrets.h"
#include "tests/support/places.h"
#include "tests/support/scratch_folder.h"

namespace server {
namespace {

std::string ColumnsOf(Database& database) {
  std::string text;
  // The left join keeps entries that have no columns. Sorting by name makes the text independent
  // of the order in which tables were made, but the order of columns within a table still counts.
  for (auto row = database.Query("SELECT m.name, c.name, c.type, c.dflt_value FROM sqlite_master m "
                                 "LEFT JOIN pragma_table_info(m.name) c WHERE m.name > ? "
                                 "ORDER BY m.name, c.cid",
                                 "");
       row; row.Next()) {
    for (int column = 0; column < 4; ++column) text += row.Text(column) + " ";
    text += "\n";
  }
  return text;
}

// A column that was written into a former step is missing here.
TEST(Databases, OfTheFirstServersGetAllThatANewOneHas) {
  const ScratchFolder folder;
  const auto file = folder / "first.sqlite";
  const auto script = ReadFile(ProjectFolder() + "/tests/server/first_database.sql");
  sqlite3* first = nullptr;
  // SQLite itself writes the old file, which is closed before Database opens and updates it.
  sqlite3_open(file.c_str(), &first);
  ASSERT_EQ(sqlite3_exec(first, script.c_str(), nullptr, nullptr, nullptr), SQLITE_OK);
  sqlite3_close(first);

  Database updated(file), fresh(folder / "new.sqlite");
  EXPECT_EQ(ColumnsOf(updated), ColumnsOf(fresh));
  EXPECT_EQ(updated.Number("SELECT id FROM users WHERE email = ?", "ann@example.org"), 2);
}

// A column that is written into one of them reaches new servers only.
TEST(Databases, StepsStayAsTheyHaveRunOnServers) {
  const std::vector<std::string> known{"e87cbb89", "7968d31d"};
  size_t number = 0;
  for (const char* step : DatabaseSteps()) {
    const auto hash = HashToken(step).substr(0, 8);
    // At the second step number is 1 and becomes 2, so known[1] is compared and the message says
    // "Step 2".
    if (number++ < known.size()) {
      EXPECT_EQ(hash, known[number - 1])
          << "Step " << number << " in server/database.cpp was edited. Write a new one at the end.";
    } else {
      ADD_FAILURE() << "Step " << number << " is new: add \"" << hash << "\" to this list.";
    }
  }
}

TEST(Databases, OfANewerServerAreLeftAlone) {
  const ScratchFolder folder;
  Database(folder / "new.sqlite").Execute("PRAGMA user_version = 1000");
  EXPECT_THROW(Database(folder / "new.sqlite"), std::runtime_error);
}

}  // namespace
}  // namespace server
