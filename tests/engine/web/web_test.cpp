/*
 * Runs requests against a local test server and against files, and checks the status, bytes,
 * progress and errors they report. A request comes back unfinished and moves on as the web code is
 * stepped, which finish() does until done() holds. Failures are read from the request afterwards.
 * The last test swaps the browser call for a recorder and then lets the real one start a script.
 */
#include "engine/web/web.h"

#include <gtest/gtest.h>
#include <sys/wait.h>

#include "engine/store/files.h"
#include "support/http_server.h"
#include "support/temp_folder.h"

namespace engine {
namespace {

// Hands the request back so that a call can be checked in one expression. The pointer also keeps
// the request alive, since dropping it cancels the transfer.
WebRequestPtr finish(WebRequestPtr request) {
  EXPECT_TRUE(stepWebUntil([&] { return request->done(); }));
  return request;
}

TEST(Web, GetsAndPosts) {
  HttpServer server;
  // The length is given because the body holds a zero byte, which would otherwise end the string
  // after "x".
  server.answer("/\xEA\xB0\x80 b", {.body = std::string("x\0y", 3)});
  // The address goes in raw, with a Korean character and a space, and has to reach the server
  // percent-encoded. The header without a value must be sent too.
  const WebRequestPtr request =
      web::get(server.address("/\xEA\xB0\x80 b?cache=no"), {.headers = {{"Key", "7"}, {"Void", ""}}});
  EXPECT_FALSE(request->done());
  finish(request);
  EXPECT_FALSE(request->failed()) << request->error();
  EXPECT_EQ(request->status(), 200);
  EXPECT_EQ(request->progress(), 1);
  EXPECT_EQ(request->received(), 3);
  EXPECT_EQ(request->takeBytes(), std::string("x\0y", 3));

  const std::string large(3 << 20, 'u');
  finish(web::post(server.address("/\xEA\xB0\x80 b"), large));
  finish(web::post(server.address("/\xEA\xB0\x80 b"), ""));
  const std::vector<HttpServer::Question> questions = server.questions();
  ASSERT_EQ(questions.size(), 3u);
  EXPECT_EQ(questions[0].method + questions[0].address, "GET/%EA%B0%80%20b?cache=no");
  EXPECT_NE(questions[0].headers.find("Key: 7\r\nVoid:"), std::string::npos) << questions[0].headers;
  EXPECT_EQ(questions[1].method, "POST");
  // Compared as a bool, because EXPECT_EQ would print both bodies of 3 MiB on a failure.
  EXPECT_TRUE(questions[1].body == large);
  EXPECT_EQ(questions[2].method + questions[2].body, "POST");
}

TEST(Web, TellsWhatWentWrong) {
  TempFolder folder;
  HttpServer server;
  const std::string file = folder / "secret";
  ASSERT_TRUE(files::write(file, "private"));
  const std::string hundred(100, 'x');
  server.answer("/page", {.status = 404, .body = "no such page"});
  server.answer("/cut", {.body = hundred, .sent = 50});
  server.answer("/silent", {.body = hundred, .sent = 50, .goesSilent = true});
  // One byte over the limit of 100 used below. "/endless" does not announce its size, so there the
  // limit has to act on the bytes as they come.
  server.answer("/large", {.body = hundred + "x"});
  server.answer("/endless", {.body = hundred + "x", .tellsSize = false});
  // A web answer may not lead on to a file: the request ends with the 302 itself.
  server.answer("/to-file", {.status = 302, .headers = {{"Location", "file://" + file}}});
  server.answer("/to-page", {.status = 302, .headers = {{"Location", "/page"}}});
  server.answer("/circle", {.status = 302, .headers = {{"Location", "/circle"}}});

  struct Case {
    std::string address;
    int32_t status;
    std::string bytes;
    std::string error;  // part of it, where it is in our own words
  };
  // An answer of 404 counts as failed but keeps its page. In the last row the encoded zero byte
  // must not cut the path short, because the file before it exists.
  const Case cases[] = {
      {server.address("/page"), 404, "no such page", "404"},
      {server.address("/to-page"), 404, "no such page", "404"},
      {server.address("/cut"), 200, "", ""},
      {server.address("/large"), 200, "", ""},
      {server.address("/endless"), 200, "", ""},
      {server.address("/to-file"), 302, "", ""},
      {server.address("/circle"), 302, "", ""},
      {"http://127.0.0.1:1/", 0, "", ""},
      {"ftp://127.0.0.1/", 0, "", ""},
      {"", 0, "", ""},
      {"file://" + file + "2", 0, "", "no file"},
      {"file://" + folder.path.string(), 0, "", "no file"},
      {"file://elsewhere" + file, 0, "", "no file"},
      {"file://" + file + "%00.png", 0, "", "no file"},
  };
  for (const Case& c : cases) {
    // Each case runs once into memory and once into a file. With a file, bytes() stays empty, and
    // after a failure no file may be left.
    for (const std::string& target : {std::string(), folder / "answer"}) {
      const WebOptions options{.sizeLimit = 100, .file = target};
      const WebRequestPtr request = finish(web::get(c.address, options));
      EXPECT_TRUE(request->failed()) << c.address;
      EXPECT_EQ(request->status(), c.status) << c.address;
      EXPECT_EQ(request->bytes(), target.empty() ? c.bytes : "") << c.address;
      EXPECT_NE(request->error().find(c.error), std::string::npos) << c.address << ": " << request->error();
      EXPECT_FALSE(files::read(folder / "answer")) << c.address;
    }
  }
  const std::string silent = server.address("/silent");
  // The server stops after 50 of 100 bytes. Each of the three requests sets one limit and turns
  // the others off with 0, and a word in the error tells which one ended it.
  const WebRequestPtr stalled = finish(web::get(silent, {.timeLimit = 0, .stallLimit = 0.05}));
  EXPECT_NE(stalled->error().find("silent"), std::string::npos) << stalled->error();
  const WebRequestPtr slow = finish(web::get(silent, {.timeLimit = 0.05, .stallLimit = 0}));
  EXPECT_NE(slow->error().find("longer"), std::string::npos) << slow->error();
  const WebRequestPtr trickle =
      finish(web::get(silent, {.timeLimit = 0, .stallLimit = 0, .slowLimit = 0.05}));
  EXPECT_NE(trickle->error().find("slowly"), std::string::npos) << trickle->error();
}

TEST(Web, AFolderCanServe) {
  TempFolder folder;
  const std::string bytes(5 << 20, 'b');
  ASSERT_TRUE(files::write(folder / "a b%", bytes));
  for (const std::string start : {"file://", "FILE://localhost"}) {
    // "%20" is decoded to a space, a "%" without digits stays as it is, and the query is no part
    // of the file's name.
    const WebRequestPtr request = web::get(start + folder.path.string() + "/a%20b%?cache=no");
    EXPECT_FALSE(request->done());
    web::step();
    EXPECT_FALSE(request->done());
    // One step has read 4 of the 5 MiB, so a large file is spread over several steps.
    EXPECT_NEAR(request->progress(), 0.8f, 0.01f);
    finish(request);
    EXPECT_FALSE(request->failed()) << request->error();
    EXPECT_TRUE(request->bytes() == bytes);
  }
  const std::string address = "file://" + (folder / "a b%");
  EXPECT_TRUE(finish(web::get(address, {.sizeLimit = 5 << 20}))->bytes() == bytes);
  // The limit is inclusive: exactly 5 MiB passes above, and one byte less is too little.
  EXPECT_TRUE(finish(web::get(address, {.sizeLimit = (5 << 20) - 1}))->failed());
  EXPECT_TRUE(finish(web::post(address, "changed"))->failed());
}

TEST(Web, StoresAnAnswerAsAFile) {
  TempFolder folder;
  HttpServer server;
  const std::string bytes(1 << 20, 'b');
  server.answer("/big", {.body = bytes});
  server.answer("/empty", {});
  server.answer("/silent", {.body = bytes, .sent = 1000, .goesSilent = true});
  const WebOptions options{.file = folder / "answer"};
  EXPECT_EQ(finish(web::get(server.address("/big"), options))->bytes(), "");
  EXPECT_TRUE(files::read(options.file) == bytes);
  EXPECT_FALSE(finish(web::get(server.address("/empty"), options))->failed());
  // An empty answer still writes its file, here in place of the big one from before.
  EXPECT_EQ(files::read(options.file), "");

  // A dropped request leaves nothing behind.
  WebRequestPtr dropped = web::get(server.address("/silent"), options);
  // Waits for the first bytes so that a partly written file exists when the request is dropped;
  // the next step then removes it.
  ASSERT_TRUE(stepWebUntil([&] { return dropped->received() > 0; }));
  EXPECT_TRUE(files::read(options.file));
  dropped.reset();
  web::step();
  EXPECT_FALSE(files::read(options.file));
  // A target that cannot be written counts as no room, an address without an answer does not.
  EXPECT_TRUE(finish(web::get(server.address("/big"), {.file = folder / "no/folder"}))->hadNoRoom());
  EXPECT_FALSE(finish(web::get(server.address("/nothing"), options))->hadNoRoom());
}

TEST(Web, EscapesPartsOfAddresses) {
  // Letters, digits and "-_.~" stay. Everything else becomes one %XX for each byte, so the two
  // bytes of é give two.
  EXPECT_EQ(web::escaped("a-Z_0.~ /?&=%\xC3\xA9"), "a-Z_0.~%20%2F%3F%26%3D%25%C3%A9");
}

TEST(Web, OpensOnlyWebPagesInTheBrowser) {
  std::string opened;
  // Takes the place of the real browser call and records each address, until nullptr brings the
  // real one back.
  web::setBrowser([&](const std::string& address) { opened += address + "|"; });
  for (const char* refused :
       {"", "file:///etc/passwd", "javascript:alert(1)", "-version", "http:x", " http://a"})
    EXPECT_FALSE(web::openBrowser(refused)) << refused;
  EXPECT_TRUE(web::openBrowser("http://a/b c"));
  EXPECT_TRUE(web::openBrowser("HTTPS://a"));
  EXPECT_EQ(opened, "http://a/b%20c|HTTPS://a|");
  web::setBrowser(nullptr);

  // The real way, with a program of ours in the place of the system's.
  TempFolder folder;
  // Copied into a string, because setenv() below may make the pointer from getenv() invalid.
  const std::string path = std::getenv("PATH");
  // The script writes each argument in brackets on a line of its own, so an address split or
  // changed by a shell would show. It renames the file at the end, so "xdg-open.told" appears only
  // when complete.
  ASSERT_TRUE(
      files::write(folder / "xdg-open",
                   "#!/bin/sh\nfor a; do echo \"[$a]\"; done > \"$0.new\"\nmv \"$0.new\" \"$0.told\"\n"));
  std::filesystem::permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
  // The folder goes first, so our script is found before a program of the system.
  setenv("PATH", (folder.path.string() + ":" + path).c_str(), 1);
  EXPECT_TRUE(web::openBrowser("http://a/?q=$(id);`id`&b='\"*"));
  setenv("PATH", "/nowhere", 1);
  EXPECT_FALSE(web::openBrowser("http://a/"));
  setenv("PATH", path.c_str(), 1);
  // waitid() succeeds as long as there is a child, running or ended, and fails once none is left.
  // WNOWAIT leaves an ended child in place, so collecting it remains the job of the web code's
  // steps.
  const auto hasChildren = [] {
    siginfo_t child;
    return waitid(P_ALL, 0, &child, WEXITED | WNOHANG | WNOWAIT) == 0;
  };
  EXPECT_TRUE(stepWebUntil([&] { return !hasChildren(); }));
  EXPECT_EQ(files::read(folder / "xdg-open.told"), "[http://a/?q=$(id);`id`&b='\"*]\n");
}

}  // namespace
}  // namespace engine
