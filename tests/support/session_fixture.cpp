/*
 * Prepares a session whose texts, screens and analytics a test can read back. The texts come from
 * a string table built in memory, where each one names its own number, so a test recognizes a
 * message without real wording. Screens and analytics are replaced by recorders, and TearDown()
 * takes the table, the analytics and the network out again.
 */
#include "support/session_fixture.h"

#include "core/FLocalizeString.h"
#include "core/StringTable.h"
#include "engine/asset/assets.h"
#include "engine/store/settings.h"
#include "requests/IOfflineServer.h"
#include "support/stored_table.h"

namespace {

// A text for each number that the session shows.
void openTexts() {
  std::string rows;
  for (const int32_t id : {3031, 3068, 3069, 3097, 3098, 3131, 3132, 3142, 3149, 3152, 6022, 100009, 110014,
                           110050, 111402, 150000, 200006, 200064, 301005})
    rows += fillIn(R"({0}{"ID": {1}, "Text_ENG": "t{1}"})", rows.empty() ? "" : ", ", id);
  // These take values. 3104 becomes "t3104 {0}.{1} {2}.{3}" and 3112 becomes "t3112 {0}", so a
  // test also sees what was filled in.
  for (const int32_t id : {3103, 3104, 3110, 3111, 3112, 3147, 3150, 3151})
    rows += fillIn(R"(, {"ID": {0}, "Text_ENG": "t{0} {1}"})", id, id < 3110 ? "{0}.{1} {2}.{3}" : "{0}");
  BundleWriter writer;
  writer.add("table", "String", storedTable<StringTable>("{\"Strings\": [" + rows + "]}"), false);
  assets::open("system", Bundle::openBytes(writer.bytes()));
  settings::setInt("LANGUAGE", toNumber(eLANGUAGE::ENG));
  // Comes last, when the bundle and the language are in place.
  FLocalizeString::Release();
}

}  // namespace

void SessionTest::SetUp() {
  GameTest::SetUp();
  configure(configuration());
  openTexts();
  shown = ShownScreens::Begin();
  auto events = std::make_unique<Events>();
  // Kept as a plain pointer, since ownership moves to Analytics on the next line.
  analytics = events.get();
  Analytics::Use(std::move(events));
}

void SessionTest::TearDown() {
  GameTest::TearDown();
  NETStatic::SetNetMgr(nullptr);
  FLocalizeString::Release();
  assets::close("system");
  Analytics::Use(nullptr);
  IOfflineServer::Use(nullptr);
}

void SessionTest::Events::LogEvent(const std::string& name, const std::vector<Parameter>& parameters) {
  std::string event = name;
  for (const Parameter& parameter : parameters) {
    const int64_t* number = std::get_if<int64_t>(&parameter.value);
    // Whatever is no number must be the text at index 1, or std::get throws. A number gives "name
    // key=5".
    event += " " + parameter.name + "=" + (number ? std::to_string(*number) : std::get<1>(parameter.value));
  }
  events.push_back(event);
}
