// Downloads from a real server that doesn't always behave.
#include "foundation/http.h"

#include <gtest/gtest.h>

#include <chrono>
#include <climits>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <thread>
#include <vector>

#include "tests/foundation/http_server.h"

namespace {

using Pieces = HttpServer::Pieces;
using Reports = std::vector<std::pair<int, int>>;

class Http : public testing::Test {
protected:
    const std::string folder =
        std::filesystem::temp_directory_path() / ("http_test_" + std::to_string(getpid()));
    const std::string path = folder + "/file";
    std::string content;
    Reports reports;

    void SetUp() override {
        std::filesystem::create_directories(folder);
        for (int i = 0; i < 3000; ++i)
            content += char('a' + i % 23);
    }
    void TearDown() override { std::filesystem::remove_all(folder); }

    bool get(const std::string& url, int offset = 0, int cancelAt = -1) {
        if (offset > 0) std::ofstream(path) << content.substr(0, size_t(offset));
        HttpConnect http;
        return http.GetFile(url.c_str(), path.c_str(), offset, [&, cancelAt](int done, int total) {
            reports.emplace_back(done, total);
            return total > 0 && done == cancelAt;
        });
    }

    std::string file() const {
        std::ifstream in(path, std::ios::binary);
        return {std::istreambuf_iterator<char>(in), {}};
    }

    // Without the counts between the first and the last one of a row.
    Reports steps() const {
        Reports result;
        for (size_t i = 0; i < reports.size(); ++i) {
            bool inside = i > 0 && i + 1 < reports.size() && reports[i].second > 0 &&
                          reports[i - 1].second == reports[i].second &&
                          reports[i + 1].second == reports[i].second;
            EXPECT_TRUE(!inside || reports[i].first >= reports[i - 1].first);
            if (!inside) result.push_back(reports[i]);
        }
        return result;
    }
};

}  // namespace

TEST_F(Http, DownloadsWholeFiles) {
    HttpServer server({{httpAnswer("200 OK", 3000, content)}});
    EXPECT_TRUE(get(server.url("/packs/a.zip")));
    EXPECT_EQ(file(), content);
    EXPECT_EQ(steps(), (Reports{{-1, 0}, {0, 3000}, {3000, 3000}, {-99, 0}}));
    EXPECT_GE(reports.size(), 6u);
    EXPECT_EQ(server.requests(), std::vector<std::string>{"GET /packs/a.zip"});
}

TEST_F(Http, AnEmptyFileReplacesTheOldOne) {
    std::ofstream(path) << "old";
    HttpServer server({{httpAnswer("200 OK", 0, "")}});
    EXPECT_TRUE(get(server.url("/a")));
    EXPECT_EQ(file(), "");
}

TEST_F(Http, ResumesFromTheBytesItHas) {
    HttpServer server({{httpAnswer("206 Partial Content", 2000, content.substr(1000))}});
    EXPECT_TRUE(get(server.url("/a"), 1000));
    EXPECT_EQ(file(), content);
    EXPECT_EQ(steps(), (Reports{{-1, 0}, {1000, 3000}, {3000, 3000}}));
    EXPECT_EQ(server.requests(), std::vector<std::string>{"GET //a bytes=1000-"});
}

TEST_F(Http, AServerWithoutRangesSendsTheWholeFileAnew) {
    HttpServer server({{httpAnswer("200 OK", 3000, content)}});
    EXPECT_TRUE(get(server.url("/a"), 1000));
    EXPECT_EQ(file(), content);
    EXPECT_EQ(steps(), (Reports{{-1, 0}, {0, 3000}, {3000, 3000}, {-99, 0}}));
}

TEST_F(Http, AFileThatIsWholeStaysAsItIs) {
    {
        HttpServer server(
            {{httpAnswer("416 Range Not Satisfiable", 0, "", "Content-Range: bytes */3000\r\n")}});
        EXPECT_TRUE(get(server.url("/a"), 3000));
        EXPECT_EQ(steps(), (Reports{{-1, 0}}));
    }
    reports.clear();
    HttpServer server({{httpAnswer("416 No", 0, "")}, {httpAnswer("200 OK", 3000, "")}});
    EXPECT_TRUE(get(server.url("/a"), 3000));
    EXPECT_EQ(steps(), (Reports{{-1, 0}, {-3, 0}, {-1, 0}, {3000, 3000}}));
    EXPECT_EQ(file(), content);
}

TEST_F(Http, StartsAgainWhenTheLocalFileIsTooLong) {
    HttpServer server({{httpAnswer("416 No", 0, "", "Content-Range: bytes */2000\r\n")},
                       {httpAnswer("200 OK", 2000, content.substr(0, 2000))}});
    EXPECT_TRUE(get(server.url("/a"), 3000));
    EXPECT_EQ(file(), content.substr(0, 2000));
    EXPECT_EQ(server.requests(), (std::vector<std::string>{"GET //a bytes=3000-", "GET //a"}));
}

TEST_F(Http, FollowsRedirects) {
    HttpServer target({{httpAnswer("200 OK", 3000, content)}});
    std::string url = target.url("/x/other");
    url.replace(0, strlen("http://127.0.0.1"), "HTTP://localhost");
    HttpServer server({{httpAnswer("301 Moved Permanently", 0, "", "location: /moved\r\n")},
                       {httpAnswer("302 Found", 0, "", "Location:  " + url + " \r\n")}});
    EXPECT_TRUE(get(server.url("/a")));
    EXPECT_EQ(file(), content);
    EXPECT_EQ(server.requests(), (std::vector<std::string>{"GET //a", "GET /moved"}));
    EXPECT_EQ(target.requests(), std::vector<std::string>{"GET /x/other"});
    EXPECT_EQ(steps(),
              (Reports{{-1, 0}, {-2, 0}, {-1, 0}, {-2, 0}, {-1, 0}, {0, 3000}, {3000, 3000}, {-99, 0}}));
}

TEST_F(Http, NobodyElseWritesLinesIntoARequest) {
    const Pieces whole = {httpAnswer("200 OK", 3000, content)};
    HttpServer server(std::vector(9, whole));
    for (const char* path : {"/a b", "/a\nHost: other", "/a\rb", "/a\tb", "/a\x7F"})
        EXPECT_FALSE(get(server.url(path))) << path;
    EXPECT_EQ(server.requests().size(), 0u);

    HttpServer redirecting(
        {{httpAnswer("302 Found", 0, "", "Location: /b HTTP/1.1\rHost: other\r\n")}, whole});
    EXPECT_FALSE(get(redirecting.url("/a")));
    EXPECT_EQ(redirecting.requests().size(), 1u);
}

TEST_F(Http, SendsNoEndlessRequest) {
    HttpServer server({{httpAnswer("200 OK", 3000, content)}});
    EXPECT_FALSE(get(server.url("/" + std::string(1024, 'a'))));
    EXPECT_EQ(server.requests().size(), 0u);
}

TEST_F(Http, AsksStrictServersOnceMore) {
    HttpServer server({{httpAnswer("400 Bad Request", 0, "")},
                       {httpAnswer("206 Partial Content", 2000, content.substr(1000))}});
    EXPECT_TRUE(get(server.url("/a"), 1000));
    EXPECT_EQ(file(), content);
    EXPECT_EQ(server.requests(), (std::vector<std::string>{"GET //a bytes=1000-", "GET //a bytes=1000-\r"}));
}

TEST_F(Http, GivesUpEndlessRedirects) {
    HttpServer server(std::vector<Pieces>(9, {httpAnswer("302 Found", 0, "", "Location: /a\r\n")}));
    EXPECT_FALSE(get(server.url("/a")));
    EXPECT_EQ(server.requests().size(), 4u);
}

TEST_F(Http, HeadersMayBeLongAndComeInPieces) {
    std::string whole = httpAnswer("200 OK", 3000, content, "X-Cache: " + std::string(3000, 'x') + "\r\n");
    HttpServer server({{whole.substr(0, 5), whole.substr(5, 40), whole.substr(45, 13), whole.substr(58)}});
    EXPECT_TRUE(get(server.url("/a")));
    EXPECT_EQ(file(), content);
}

TEST_F(Http, TheContentMayComeInChunks) {
    const std::string headers = "Transfer-Encoding: chunked\r\n\r\n", last = "0\r\n\r\n",
                      first = "3E8\r\n" + content.substr(0, 1000) + "\r\n",
                      second = "7d0;last\r\n" + content.substr(1000) + "\r\n";
    const std::string whole = "HTTP/1.1 200 OK\r\n" + headers, part = "HTTP/1.1 206 Rest\r\n" + headers;
    {
        HttpServer server(
            {{whole + first.substr(0, 2), first.substr(2), second + last}, {part + second + last}});
        EXPECT_TRUE(get(server.url("/a")));
        EXPECT_EQ(file(), content);
        EXPECT_EQ(reports.back(), std::pair(-99, 0));
        EXPECT_TRUE(get(server.url("/a"), 1000));
        EXPECT_EQ(file(), content);
        EXPECT_EQ(reports.back(), std::pair(3000, 3000));
    }
    const std::string broken[] = {first,
                                  first.substr(0, 500),
                                  first + "7",
                                  "3E7" + first.substr(3) + last,
                                  "3E9" + first.substr(3) + last,
                                  "0" + first.substr(3) + last,
                                  "x\r\n",
                                  "-1\r\n",
                                  "80000000\r\n" + content};
    for (const std::string& chunks : broken) {
        HttpServer server({{whole + chunks}});
        EXPECT_FALSE(get(server.url("/a"))) << chunks;
        EXPECT_EQ(reports.back(), std::pair(0, -6)) << chunks;
    }
}

TEST_F(Http, TheContentIsNoHeader) {
    std::string fake = "\r\nContent-Length: 5\r\nLocation: /b\r\n\r\n" + content;
    HttpServer server({{httpAnswer("200 OK", fake.size(), fake, "X-Content-Length: 7\r\n")},
                       {"HTTP/1.1 200 OK\r\n\r\nContent-Length: 3\r\n\r\nabc"}});
    EXPECT_TRUE(get(server.url("/a")));
    EXPECT_EQ(file(), fake);
    EXPECT_FALSE(get(server.url("/a")));
    EXPECT_EQ(reports.back(), std::pair(0, -1));
}

TEST_F(Http, ACutConnectionIsNoWholeFile) {
    HttpServer server({{httpAnswer("200 OK", 3000, content.substr(0, 2999))}});
    EXPECT_FALSE(get(server.url("/a")));
    EXPECT_EQ(reports.back(), std::pair(0, -6));
}

TEST_F(Http, AsksForTheRestOfACutPart) {
    HttpServer server({{httpAnswer("206 Partial Content", 2000, content.substr(1000, 500))},
                       {httpAnswer("206 Partial Content", 1500, content.substr(1500))}});
    EXPECT_TRUE(get(server.url("/a"), 1000));
    EXPECT_EQ(file(), content);
    EXPECT_EQ(server.requests(), (std::vector<std::string>{"GET //a bytes=1000-", "GET //a bytes=1500-"}));
}

TEST_F(Http, AnEmptyRestEndsTheDownload) {
    HttpServer server(std::vector<Pieces>(9, {httpAnswer("206 Partial Content", 2000, "")}));
    EXPECT_FALSE(get(server.url("/a"), 1000));
    EXPECT_EQ(reports.back(), std::pair(0, -5));
    EXPECT_EQ(server.requests().size(), 2u);
}

TEST_F(Http, NamesWhatWentWrong) {
    struct Case {
        Pieces answer;
        std::pair<int, int> report;
    };
    const std::string headers = "HTTP/1.1 200 OK\r\n";
    const Case cases[] = {
        {{"nonsense\r\n\r\n"}, {0, -1}},
        {{headers + "Content-Length: -5\r\n\r\n"}, {0, -1}},
        {{headers + "Content-Length: 2147483648\r\n\r\n"}, {0, -1}},
        {{headers + "X: " + std::string(20000, 'x') + "\r\n\r\n"}, {0, -1}},
        {{headers}, {0, -1}},
        {{httpAnswer("302 Found", 0, "")}, {0, -2}},
        {{httpAnswer("404 Not Found", 5, "sorry")}, {-1, 0}},
    };
    for (const Case& c : cases) {
        HttpServer server({c.answer});
        EXPECT_FALSE(get(server.url("/a")));
        EXPECT_EQ(reports.back(), c.report) << c.answer[0];
        EXPECT_FALSE(std::filesystem::exists(path));
    }
    for (const char* url :
         {"127.0.0.1/a", "http://127.0.0.1:1", "http://127.0.0.1:1/a", "http://127.0.0.1:99999/a"}) {
        EXPECT_FALSE(get(url)) << url;
        EXPECT_EQ(reports.back(), std::pair(0, -1)) << url;
    }
    std::filesystem::create_directory(path);
    HttpServer server({{httpAnswer("200 OK", 3000, content)}});
    EXPECT_FALSE(get(server.url("/a")));
    EXPECT_EQ(reports.back(), std::pair(0, -3));
}

TEST_F(Http, CanBeCancelled) {
    {
        HttpServer server({{httpAnswer("200 OK", 3000, content)}});
        EXPECT_FALSE(get(server.url("/a"), 0, 0));
        EXPECT_EQ(reports.back(), std::pair(0, 3000));
    }
    HttpServer silent(std::vector<Pieces>(1));
    HttpConnect http;
    std::atomic<bool> connecting = false;
    std::thread worker([&] {
        EXPECT_FALSE(http.GetFile(silent.url("/a").c_str(), path.c_str(), 0, [&](int, int) {
            connecting = true;
            return false;
        }));
    });
    while (!connecting)
        std::this_thread::yield();
    auto start = std::chrono::steady_clock::now();
    http.Close();
    worker.join();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2));
}

TEST_F(Http, OpensPartsOfAFile) {
    HttpServer server({{httpAnswer("206 Partial Content", 51, content.substr(100, 51),
                                   "Content-Range: bytes 100-150/3000\r\nset-cookie:  a=b \r\n")},
                       {"HTTP/1.0 200 Fine so far\r\n\r\n" + content}});
    HttpConnect http("127.0.0.1", server.port());
    auto part = http.OpenFile("a", 100, 1, 50);
    ASSERT_TRUE(part);
    EXPECT_FALSE(http.OpenFile("b")) << "one at a time";

    unsigned number = 0;
    for (auto [info, value] : {std::pair(HttpConnect::StatusCode, 206u),
                               {HttpConnect::ContentLength, 51u},
                               {HttpConnect::ContentRange, 100u}}) {
        EXPECT_TRUE(http.QueryInfo(info, number)) << info;
        EXPECT_EQ(number, value) << info;
    }
    EXPECT_FALSE(http.QueryInfo(HttpConnect::Server, number));
    XString text;
    for (auto [info, value] : {std::pair(HttpConnect::ProtocolVersion, "1.1"),
                               {HttpConnect::StatusText, "Partial Content"},
                               {HttpConnect::Server, "test"},
                               {HttpConnect::SetCookie, "a=b"}}) {
        EXPECT_TRUE(http.QueryInfo(info, text)) << info;
        EXPECT_EQ(text, value);
    }
    EXPECT_FALSE(http.QueryInfo(HttpConnect::Location, text));

    char bytes[4000];
    EXPECT_EQ(part->Read(bytes, -1), -1);
    EXPECT_EQ(part->Read(bytes, 40), 40);
    EXPECT_EQ(part->Read(bytes + 40, 40), 11);
    EXPECT_EQ(part->Read(bytes, 40), 0);
    EXPECT_EQ(std::string(bytes, 51), content.substr(100, 51));
    EXPECT_EQ(part->Write("x", 1), INT_MIN) << "opened for reading";
    EXPECT_TRUE(part->Close());
    EXPECT_EQ(part->Read(bytes, 40), -1);

    auto whole = http.OpenFile("/b");  // without a length: up to the end of the connection
    ASSERT_TRUE(whole);
    std::string all;
    for (int got; (got = whole->Read(bytes, sizeof bytes)) > 0;)
        all.append(bytes, size_t(got));
    EXPECT_EQ(all, content);
    EXPECT_EQ(server.requests(), (std::vector<std::string>{"GET /a bytes=100-150", "GET /b"}));
}

TEST_F(Http, UploadsOnceTheServerAgrees) {
    HttpServer server(
        {{"HTTP/1.0 403 No\r\n\r\n"}, {"HTTP/1.0 400 Strict\r\n\r\n"}, {"HTTP/1.0 200 OK\r\n\r\n"}});
    HttpConnect http("127.0.0.1", server.port());
    EXPECT_FALSE(http.OpenFile("/a", 0, 0));
    auto file = http.OpenFile("/a", 0, 0);
    ASSERT_TRUE(file);
    EXPECT_EQ(file->Write(content.data(), 3000), 3000);
    EXPECT_EQ(file->Read(content.data(), 1), -1);
    file.reset();
    const std::string request =
        "PUT /a HTTP/1.0\n"
        "Host: 127.0.0.1\n"
        "Pragma: no-cache\n"
        "Accept: text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8\n"
        "Connection: keep-alive\n\n";
    XString strict = request.c_str();
    strict.Replace("127.0.0.1", server.url("").c_str() + strlen("http://"));
    strict.Replace("\n", "\r\n");
    EXPECT_EQ(server.requests(), (std::vector<std::string>{request, request, strict.c_str() + content}));
}

TEST_F(Http, AFileMayOutliveItsConnection) {
    HttpServer server({{httpAnswer("200 OK", 3000, content)}});
    auto http = std::make_unique<HttpConnect>("127.0.0.1", server.port());
    auto file = http->OpenFile("/a");
    ASSERT_TRUE(file);
    http = nullptr;
    char byte;
    EXPECT_EQ(file->Read(&byte, 1), -1);
}
