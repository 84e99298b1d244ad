// The program as its users start it: what it prints, writes and refuses.

#include <gtest/gtest.h>

#include <sys/wait.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <sstream>

namespace fs = std::filesystem;

namespace {

std::string read(const fs::path& path)
{
    std::ostringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str();
}

class Analyze : public testing::Test {
protected:
    void SetUp() override
    {
        fs::remove_all(folder);
        fs::create_directories(folder);
        fs::copy_file(SAMPLE_PAGE, folder / "page.png");
    }
    void TearDown() override { fs::remove_all(folder); }

    // Runs in the test's folder; keeps what was printed and returns the exit code.
    int run(const std::string& arguments)
    {
        const std::string command =
            "cd " + folder.string() + " && " ANALYZE " " + arguments + " >.output 2>.errors </dev/null";
        const int status = std::system(command.c_str());
        output = read(folder / ".output");
        errors = read(folder / ".errors");
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
    int countFiles(const std::string& subfolder) const
    {
        return static_cast<int>(std::distance(fs::directory_iterator(folder / subfolder), fs::directory_iterator()));
    }

    const fs::path folder =
        fs::temp_directory_path() /
        ("analyze-" + std::to_string(getpid()) + testing::UnitTest::GetInstance()->current_test_info()->name());
    std::string output, errors;
};

}

TEST_F(Analyze, WritesWhatItIsAskedFor)
{
    ASSERT_EQ(run("--json json --picture pictures --objects objects page.png"), 0) << errors;
    EXPECT_EQ(output.find("page.png: 2479 x 3508 pixels at 300 dpi"), 0u) << output;
    EXPECT_EQ(read(folder / "json/page.json").find("{\"image\": \"page.png\", \"width\": 2479, \"height\": 3508"), 0u);
    EXPECT_EQ(read(folder / "pictures/page.png").substr(1, 3), "PNG");
    EXPECT_NE(read(folder / "pictures/page.png"), read(folder / "objects/page.png"));
    EXPECT_EQ(countFiles("json") + countFiles("pictures") + countFiles("objects"), 3);
}

TEST_F(Analyze, WithoutAPageShowsTheSample)
{
    ASSERT_EQ(run(""), 0) << errors;
    const std::string before = "Its picture: ";
    const size_t place = output.find(before);
    ASSERT_NE(place, std::string::npos) << output;
    EXPECT_TRUE(fs::exists(output.substr(place + before.size(), output.size() - place - before.size() - 1)));
}

// One line that names the file and the reason; the other pages go on, and nothing half-written stays.
TEST_F(Analyze, TellsWhatIsWrongWithAFile)
{
    const std::string good = read(folder / "page.png");
    const struct {
        const char* Name;
        const char* Reason;
        std::function<void(const fs::path&)> Make;
    } cases[] = {
        {"missing.png", "", [](const fs::path&) {}},
        {"folder.png", "", [](const fs::path& path) { fs::create_directory(path); }},
        {"empty.png", "", [](const fs::path& path) { std::ofstream(path).close(); }},
        {"text.png", "", [](const fs::path& path) { std::ofstream(path) << "no image at all"; }},
        {"cut.png", "",
            [&](const fs::path& path) { std::ofstream(path, std::ios::binary) << good.substr(0, good.size() / 2); }},
        {"wide.pbm", "",
            [](const fs::path& path) { std::ofstream(path) << "P4\n32768 1\n"
                                                           << std::string(4096, '\0'); }},
    };
    for (const auto& [name, reason, make] : cases) {
        SCOPED_TRACE(name);
        make(folder / name);
        EXPECT_EQ(run(std::string("--json out ") + name + " page.png"), 1);
        EXPECT_EQ(errors.find(name), 0u) << errors;
        EXPECT_NE(errors.find(reason), std::string::npos) << errors;
        EXPECT_EQ(std::count(errors.begin(), errors.end(), '\n'), 1) << errors;
        EXPECT_EQ(countFiles("out"), 1);
        EXPECT_TRUE(fs::exists(folder / "out/page.json"));
    }
}

TEST_F(Analyze, NeverWritesOverAPageOrTwice)
{
    fs::create_directory(folder / "other");
    fs::copy_file(folder / "page.png", folder / "other/page.png");
    for (const char* arguments : {"--picture . page.png", "--picture out --objects out page.png",
             "--json out page.png other/page.png", "--json page.png page.png", "--resolution 3oo page.png",
             "--language chinese page.png", "--jsn out page.png"}) {
        SCOPED_TRACE(arguments);
        EXPECT_EQ(run(arguments), 1);
        EXPECT_EQ(std::count(errors.begin(), errors.end(), '\n'), 1) << errors;
        EXPECT_EQ(read(folder / "page.png"), read(SAMPLE_PAGE));
    }
}
