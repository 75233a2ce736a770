// Files to and from a small FTP server that can be told to misbehave.
#include "foundation/ftp.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <climits>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <optional>
#include <thread>
#include <vector>

#include "tests/foundation/loopback.h"

namespace {

// Knows one folder of files. An answer that the test sets replaces the server's own; an empty one ends the
// connection.
class FtpServer {
public:
    std::map<std::string, std::string> files, answers;

    ~FtpServer() { commands(); }

    int port() const { return control_.port(); }
    void start() {
        thread_ = std::thread([this] { serve(); });
    }

    // Ends the server. What it was asked, without the line ends.
    std::vector<std::string> commands() {
        control_.stop();
        if (thread_.joinable()) thread_.join();
        return commands_;
    }

private:
    void serve() {
        client_ = control_.accept();
        if (client_ < 0) return;
        std::string received = "WELCOME \r\n";
        char buffer[1000];
        for (bool open = true; open;) {
            for (size_t end; open && (end = received.find("\r\n")) != received.npos;) {
                std::string line = received.substr(0, end);
                received.erase(0, end + 2);
                open = obey(line);
            }
            const ssize_t got = open ? recv(client_, buffer, sizeof buffer, 0) : 0;
            if (got <= 0) break;
            received.append(buffer, size_t(got));
        }
        close(client_);
    }

    bool obey(const std::string& line) {
        const std::string word = line.substr(0, line.find(' '));
        const std::string name = line.size() > word.size() ? line.substr(word.size() + 1) : "";
        if (word != "WELCOME") commands_.push_back(line);
        auto told = answers.find(word);
        const std::string answer = told != answers.end() ? told->second : answerTo(word, name);
        send(client_, answer.data(), answer.size(), MSG_NOSIGNAL);
        return !answer.empty();
    }

    std::string answerTo(const std::string& word, const std::string& name) {
        static const std::map<std::string, std::string> usual = {
            {"WELCOME", "220-Hello\r\n220-220 files\r\n 220\r\n220 Go on\r\n"},
            {"USER", "331 Password?\r\n"},
            {"PASS", "230 In\r\n"},
            {"PWD", "257 \"/home/lin\" is \"here\"\r\n"},
            {"TYPE", "200 Fine\r\n"},
            {"NOOP", "200 Fine\r\n"},
            {"CWD", "250 Done\r\n"},
            {"MKD", "257 Made\r\n"},
            {"RMD", "250 Done\r\n"},
        };
        if (auto known = usual.find(word); known != usual.end()) return known->second;
        if (word == "PASV") {
            data_.emplace();
            return "227 Passive (127,0,0,1," + std::to_string(data_->port() / 256) + "," +
                   std::to_string(data_->port() % 256) + ").\r\n";
        }
        if (word == "REST") {
            offset_ = std::stoul(name);
            return "350 Go on\r\n";
        }
        if (word == "RNFR") renamed_ = name;
        if (word == "RNTO") {
            files[name] = files[renamed_];
            return files.erase(renamed_) ? "250 Done\r\n" : "550 No\r\n";
        }
        if (word == "STOR") return store(name);
        if (!files.contains(name)) return "550 No such file\r\n";
        if (word == "RNFR") return "350 To what?\r\n";
        if (word == "SIZE") return "213  " + std::to_string(files[name].size()) + "\r\n";
        if (word == "DELE") return files.erase(name) ? "250 Done\r\n" : "";
        if (word == "RETR") return retrieve(name);
        return "502 What?\r\n";
    }

    // Small files are sent before the first reply leaves: both replies come together.
    std::string retrieve(const std::string& name) {
        const std::string content = files[name].substr(std::exchange(offset_, 0));
        const std::string begin = "150 Here it comes\r\n", end = "226 That was it\r\n";
        const int data = data_->accept();
        const bool small = content.size() < 10000;
        if (!small) send(client_, begin.data(), begin.size(), MSG_NOSIGNAL);
        const bool sent = send(data, content.data(), content.size(), MSG_NOSIGNAL) == ssize_t(content.size());
        close(data);
        return (small ? begin : "") + (sent ? end : "426 Broken\r\n");
    }

    std::string store(const std::string& name) {
        const std::string begin = "125 Send it\r\n";
        send(client_, begin.data(), begin.size(), MSG_NOSIGNAL);
        const int data = data_->accept();
        std::string& content = files[name];
        content.clear();
        char buffer[1000];
        for (ssize_t got; (got = recv(data, buffer, sizeof buffer, 0)) > 0;)
            content.append(buffer, size_t(got));
        close(data);
        return answers.contains("STORED") ? answers["STORED"] : "226 Stored\r\n";
    }

    Listener control_;
    std::optional<Listener> data_;
    std::vector<std::string> commands_;
    std::string renamed_;
    size_t offset_ = 0;
    int client_ = -1;
    std::thread thread_;
};

class Ftp : public testing::Test {
protected:
    const std::string folder =
        std::filesystem::temp_directory_path() / ("ftp_test_" + std::to_string(getpid()));
    const std::string path = folder + "/file";
    FtpServer server;
    std::optional<FtpConnection> ftp;

    void SetUp() override {
        std::filesystem::create_directories(folder);
        testing::internal::CaptureStderr();
    }
    void TearDown() override {
        ftp.reset();
        testing::internal::GetCapturedStderr();
        std::filesystem::remove_all(folder);
    }

    bool connect(const char* user = "lin", const char* password = "secret") {
        server.start();
        ftp.emplace("127.0.0.1", server.port(), user, password);
        return bool(*ftp);
    }

    // What the server was asked after the login.
    std::vector<std::string> commands() {
        ftp.reset();
        std::vector<std::string> all = server.commands();
        auto login = std::find(all.begin(), all.end(), "REST 0");
        if (login != all.end()) all.erase(all.begin(), login + 1);
        return all;
    }

    std::string file() const {
        std::ifstream in(path, std::ios::binary);
        return {std::istreambuf_iterator<char>(in), {}};
    }
};

}  // namespace

TEST_F(Ftp, LogsInAndTellsAboutItButNotThePassword) {
    ASSERT_TRUE(connect());
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "Status : Connecting to FTP server... 127.0.0.1:" + std::to_string(server.port()) +
                  " (ip = 127.0.0.1)\n"
                  "Status : Socket connected. Waiting for welcome message...\n"
                  "Result : 220-Hello\r\n220-220 files\r\n 220\r\n220 Go on\r\n"
                  "Status : Connected. Authenticating...\n"
                  "Command : USER lin\r\nResult : 331 Password?\r\n"
                  "Command : PASS\r\nResult : 230 In\r\n"
                  "Status : Login successful.\n"
                  "Command : PWD \r\nResult : 257 \"/home/lin\" is \"here\"\r\n"
                  "Status : Home directory: \n"
                  "Command : REST 0\r\nResult : 350 Go on\r\n");
    testing::internal::CaptureStderr();
    ftp.reset();
    EXPECT_EQ(server.commands(),
              (std::vector<std::string>{"USER lin", "PASS secret", "PWD ", "REST 0", "QUIT "}));
}

TEST_F(Ftp, GuestsNeedNoPassword) {
    server.answers["USER"] = "230 Welcome\r\n";
    ASSERT_TRUE(connect("", nullptr));
    XString url;
    EXPECT_TRUE(ftp->GetCurrentDirectoryAsURL(url));
    EXPECT_EQ(url, ("ftp://127.0.0.1:" + std::to_string(server.port()) + "/home/lin").c_str());
    ftp.reset();
    EXPECT_EQ(server.commands(),
              (std::vector<std::string>{"USER anonymous", "PWD ", "REST 0", "PWD ", "QUIT "}));
}

TEST_F(Ftp, ServersHaveNames) {
    server.start();
    ftp.emplace("localhost", server.port(), "lin", "secret");
    EXPECT_TRUE(*ftp);
    EXPECT_TRUE(testing::internal::GetCapturedStderr().starts_with(
        "Status : Resolving host name \nlocalhostStatus : Host name localhost resolved: ip = 127.0.0.1\n"
        "Status : Connecting to FTP server... localhost:"));
    testing::internal::CaptureStderr();
}

TEST_F(Ftp, AFailedLoginLeavesNothingToUse) {
    const std::pair<const char*, std::string> refusals[] = {
        {"WELCOME", "421 Full\r\n"},
        {"WELCOME", std::string(100000, 'x')},
        {"USER", ""},
        {"PASS", "530 No\r\n"},
        {"PWD", "550 No\r\n"},
        {"REST", ""},
    };
    for (const auto& [word, answer] : refusals) {
        FtpServer unfriendly;
        unfriendly.answers[word] = answer;
        unfriendly.start();
        FtpConnection refused("127.0.0.1", unfriendly.port(), "lin", "secret");
        EXPECT_FALSE(refused) << word;
        EXPECT_FALSE(refused.Noop());
        EXPECT_FALSE(refused.OpenFile("a"));
        EXPECT_EQ(refused.GetFileSize("a"), -1);
    }
    FtpConnection nobody("127.0.0.1", 1, "lin", "secret");
    EXPECT_FALSE(nobody);
}

TEST_F(Ftp, FilesGoThereAndComeBack) {
    std::string content;
    for (int i = 0; i < 300000; ++i)
        content += char('a' + i % 23);
    std::ofstream(path) << content;
    ASSERT_TRUE(connect());
    EXPECT_TRUE(ftp->PutFile(path.c_str(), "big"));
    EXPECT_EQ(ftp->GetFileSize("big"), 300000);
    EXPECT_TRUE(ftp->Rename("big", "large"));
    EXPECT_EQ(ftp->GetFileSize("big"), -1);
    std::filesystem::remove(path);
    EXPECT_TRUE(ftp->GetFile("large", path.c_str()));
    EXPECT_EQ(file(), content);
    EXPECT_TRUE(ftp->Remove("large"));
    EXPECT_FALSE(ftp->GetFile("large", path.c_str(), 0, FtpConnection::Text));
    EXPECT_EQ(file(), content) << "a missing file doesn't replace the old one";
    EXPECT_FALSE(ftp->PutFile((folder + "/missing").c_str(), "large"));
    EXPECT_EQ(commands(), (std::vector<std::string>{"TYPE I", "PASV ", "STOR big", "SIZE big", "RNFR big",
                                                    "RNTO large", "SIZE big", "TYPE I", "PASV ", "RETR large",
                                                    "DELE large", "TYPE A", "PASV ", "RETR large", "QUIT "}));
}

TEST_F(Ftp, WalksThroughFolders) {
    ASSERT_TRUE(connect());
    EXPECT_TRUE(ftp->CreateDirectory("new"));
    EXPECT_TRUE(ftp->SetCurrentDirectoryX("new"));
    EXPECT_TRUE(ftp->RemoveDirectory("new"));
    EXPECT_TRUE(ftp->Noop());
    char text[10];
    for (unsigned size : {9u, 10u})
        EXPECT_EQ(ftp->GetCurrentDirectory(text, &size), size == 10);
    EXPECT_STREQ(text, "/home/lin");
    XString url;
    EXPECT_TRUE(ftp->GetCurrentDirectoryAsURL(url));
    EXPECT_EQ(url, ("ftp://lin:secret@127.0.0.1:" + std::to_string(server.port()) + "/home/lin").c_str());
}

TEST_F(Ftp, ResumesWhereTheServerCan) {
    server.files["a"] = "0123456789";
    ASSERT_TRUE(connect());
    auto rest = ftp->OpenFile("a", 6, 1, FtpConnection::AsIs);
    ASSERT_TRUE(rest);
    EXPECT_FALSE(ftp->OpenFile("a")) << "one at a time";
    char text[20];
    EXPECT_EQ(rest->Write("x", 1), INT_MIN);
    EXPECT_EQ(rest->Read(text, sizeof text), 4);
    EXPECT_EQ(std::string(text, 4), "6789");
    EXPECT_EQ(rest->Read(text, sizeof text), 0);
    EXPECT_TRUE(rest->Close());
    EXPECT_EQ(commands(), (std::vector<std::string>{"PASV ", "REST 6", "RETR a", "QUIT "}));
}

TEST_F(Ftp, BeginsNoFileInTheMiddleWhereTheServerCannot) {
    server.files["a"] = "0123456789";
    server.answers["REST"] = "502 No\r\n";
    ASSERT_TRUE(connect());
    EXPECT_FALSE(ftp->OpenFile("a", 6));
    EXPECT_TRUE(ftp->GetFile("a", path.c_str()));
    EXPECT_EQ(commands(),
              (std::vector<std::string>{"TYPE I", "PASV ", "TYPE I", "PASV ", "RETR a", "QUIT "}));
}

TEST_F(Ftp, RepliesThatComeLateAreNotMixedUp) {
    server.answers["SIZE"] = "226 Stored at last\r\n213 7\r\n";
    server.answers["RETR"] = "150 It will come\r\n";
    server.answers["ABOR"] = "426 Stopped\r\n226 Done\r\n225 Nothing to do\r\n";
    server.files["a"] = "text";
    ASSERT_TRUE(connect());
    EXPECT_EQ(ftp->GetFileSize("a"), 7);
    auto file = ftp->Command("RETR a\r\n", FtpConnection::ReadAccess);
    ASSERT_TRUE(file);
    EXPECT_TRUE(file->Abort());
    EXPECT_EQ(file->Read(nullptr, 0), -1);
    EXPECT_TRUE(ftp->Remove("a"));
    char text[20];
    EXPECT_FALSE(ftp->Command("NOOP\r\n"));
    EXPECT_TRUE(ftp->ReceiveResult(text, sizeof text));
}

TEST_F(Ftp, SaysWhenAFileDidNotArrive) {
    std::ofstream(path) << "text";
    server.answers["STORED"] = "452 Disk full\r\n";
    server.files["a"] = "text";
    ASSERT_TRUE(connect());
    EXPECT_FALSE(ftp->PutFile(path.c_str(), "b"));
    EXPECT_FALSE(ftp->GetFile("a", "/dev/full"));
    EXPECT_FALSE(ftp->GetFile("a", folder.c_str()));
    EXPECT_TRUE(ftp->GetFile("a", path.c_str())) << "still usable";
}

TEST_F(Ftp, NamesBringNoCommandsWithThem) {
    server.files["a"] = "text";
    ASSERT_TRUE(connect());
    const char* name = "x\r\nDELE a";
    EXPECT_FALSE(ftp->CreateDirectory(name));
    EXPECT_FALSE(ftp->OpenFile(name));
    EXPECT_FALSE(ftp->Rename("a", "b\nDELE a"));
    EXPECT_EQ(ftp->GetFileSize("a"), 4);
    EXPECT_EQ(commands(), (std::vector<std::string>{"RNFR a", "SIZE a", "QUIT "}));
}

TEST_F(Ftp, StrangeDataAddressesAreRefused) {
    for (const char* answer :
         {"227 none\r\n", "227 (\r\n", "227 (300,0,0,1,1,1)\r\n", "227 (127,0,0,1,99999999999,1)\r\n",
          "227 (127,0,0,-1,1,1)\r\n", "227 (127,0,0,1)\r\n", "500 No\r\n"}) {
        FtpServer strange;
        strange.answers["PASV"] = answer;
        strange.start();
        FtpConnection connection("127.0.0.1", strange.port(), "lin", "secret");
        EXPECT_TRUE(connection);
        EXPECT_FALSE(connection.OpenFile("a")) << answer;
        EXPECT_TRUE(connection.Noop());
    }
}

TEST(FtpCodes, HaveTexts) {
    EXPECT_STREQ(FtpConnection::GetCodeString(230), "用户登录");
    EXPECT_STREQ(FtpConnection::GetCodeString(202), FtpConnection::GetCodeString(502));
    EXPECT_STREQ(FtpConnection::GetCodeString(999), "未知信息");
}
