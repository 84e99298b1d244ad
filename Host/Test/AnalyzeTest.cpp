// The program as its users start it: what it prints, writes and refuses.

#include "Platform/Image/Pix.h"

#include <gtest/gtest.h>

#include <sys/wait.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <sstream>

namespace fs = std::filesystem;

namespace {

// A file that can't be opened reads as an empty string, so a missing result shows up as a failed
// comparison and not as an exception.
std::string read(const fs::path& path)
{
    std::ostringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str();
}

// Each test starts the program through the shell, in a folder of its own that holds one small
// page. What run prints is kept in output and errors until the next run replaces it.
class Analyze : public testing::Test {
protected:
    void SetUp() override
    {
        fs::remove_all(folder);
        fs::create_directories(folder);
        // The temporary stream closes at the end of the statement, so the page is complete on disk
        // before the program is started.
        std::ofstream(folder / "page.pbm") << page;
    }
    void TearDown() override { fs::remove_all(folder); }

    // Runs in the test's folder; keeps what was printed and returns the exit code.
    int run(const std::string& arguments)
    {
        // The shell expands patterns in the arguments and obeys redirections in them. These come
        // after the ones given here, so they win. A relative ANALYZE or page name is looked up
        // from the test's folder, because of the cd.
        const std::string command =
            "cd " + folder.string() + " && >.output 2>.errors </dev/null " ANALYZE " " + arguments;
        const int status = std::system(command.c_str());
        output = read(folder / ".output");
        errors = read(folder / ".errors");
        // Exit codes lie between 0 and 255, so -1 can't be mistaken for one.
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
    // Counts folders as well as files, but doesn't descend into them. It throws if the subfolder
    // isn't there.
    int countFiles(const std::string& subfolder) const
    {
        return static_cast<int>(std::distance(fs::directory_iterator(folder / subfolder), fs::directory_iterator()));
    }

    // A plain PBM of 8 by 2 pixels, where 1 is black: in both rows the four pixels in the middle
    // are black.
    const std::string page = "P1 8 2 0 0 1 1 1 1 0 0 0 0 1 1 1 1 0 0";
    // The process number and the test's name keep tests apart that run at the same time. The
    // fixture is only made once its test is the current one, so the name is known here.
    const fs::path folder =
        fs::temp_directory_path() /
        ("analyze-" + std::to_string(getpid()) + testing::UnitTest::GetInstance()->current_test_info()->name());
    std::string output, errors;
};

}

TEST_F(Analyze, WritesWhatItIsAskedFor)
{
    ASSERT_EQ(run("--json json --picture pictures --objects objects --resolution 200 page.pbm"), 0) << errors;
    EXPECT_EQ(output.find("page.pbm: 8 x 2 pixels at 200 dpi"), 0u) << output;
    // Compared only as far as the resolution, since what follows depends on the analysis.
    const std::string json = "{\"image\": \"page.pbm\", \"width\": 8, \"height\": 2, \"resolution\": 200";
    EXPECT_EQ(read(folder / "json/page.json").find(json), 0u);
    // A PNG begins with a byte that isn't a letter, and then its name. If the file is missing,
    // substr throws, which fails the test too.
    EXPECT_EQ(read(folder / "pictures/page.png").substr(1, 3), "PNG");
    EXPECT_EQ(read(folder / "objects/page.png").substr(1, 3), "PNG");
    EXPECT_EQ(countFiles("json") + countFiles("pictures") + countFiles("objects"), 3);
}

TEST_F(Analyze, TakesAnyFileName)
{
    // The byte E4 on its own is no valid UTF-8. In the JSON it has to become U+FFFD, while the
    // name of the file written keeps it.
    fs::rename(folder / "page.pbm", folder / "-a \"b\" \xE4.pbm");
    // The shell puts the real name in place of the pattern, and the name begins with a dash: after
    // -- it still has to count as a page.
    ASSERT_EQ(run("--json json -- -*.pbm"), 0) << errors;
    EXPECT_EQ(read(folder / "json/-a \"b\" \xE4.json").find("{\"image\": \"-a \\\"b\\\" \uFFFD.pbm\""), 0u);
}

TEST_F(Analyze, WithoutAPageShowsTheSample)
{
    ASSERT_EQ(run(""), 0) << errors;
    EXPECT_NE(output.find("  text at "), std::string::npos) << output;
    EXPECT_NE(output.find("  separator at "), std::string::npos) << output;
    const std::string before = "Its picture: ";
    const size_t place = output.find(before);
    ASSERT_NE(place, std::string::npos) << output;
    // The path is the last thing printed, and the 1 taken off is the line's end.
    EXPECT_TRUE(fs::exists(output.substr(place + before.size(), output.size() - place - before.size() - 1)));
}

TEST_F(Analyze, ReadsSidewaysPages)
{
    // Finds blocks at every depth, as the indentation isn't part of what is searched. Stepping on
    // by one keeps it from finding the same place again.
    const auto countTexts = [&] {
        int count = 0;
        for (size_t i = 0; (i = output.find("text at ", i)) != output.npos; ++i)
            ++count;
        return count;
    };
    ASSERT_EQ(run(SAMPLE_PAGE), 0) << errors;
    // Has to be counted before the next run replaces the output.
    const int texts = countTexts();
    const Image::CPix sample(pixRead(SAMPLE_PAGE));
    for (const auto& [quarters, rotation] : {std::pair(1, 90), std::pair(3, 270)}) {
        SCOPED_TRACE(rotation);
        // Leptonica turns clockwise by quarters, so 3 quarters are the 270 degrees that the JSON
        // should tell.
        const Image::CPix turned(pixRotateOrth(sample.get(), quarters));
        ASSERT_EQ(pixWrite((folder / "turned.png").c_str(), turned.get(), IFF_PNG), 0);
        ASSERT_EQ(run("--json json turned.png"), 0) << errors;
        EXPECT_EQ(countTexts(), texts) << output;
        EXPECT_NE(
            read(folder / "json/turned.json").find("\"rotation\": " + std::to_string(rotation)), std::string::npos);
    }
}

TEST_F(Analyze, SetsParameters)
{
    // A name alone switches a parameter on. In the second case the same parameter is given twice,
    // and the later value holds.
    const std::pair<const char*, bool> cases[] = {{"--option ProhibitSeparatorDetection ", false},
        {"--option ProhibitSeparatorDetection --option ProhibitSeparatorDetection=false ", true}};
    for (const auto& [options, hasSeparators] : cases) {
        SCOPED_TRACE(options);
        ASSERT_EQ(run(std::string(options) + SAMPLE_PAGE), 0) << errors;
        EXPECT_EQ(output.find("  separator at ") != output.npos, hasSeparators) << output;
    }
}

TEST_F(Analyze, ObeysTheSettings)
{
    std::ofstream(folder / "settings") << "[Velmora.Segmentation\\PageAnalysisParams]\n"
                                          "Final.ProhibitSeparatorDetection=True\n";
    // The program inherits the variable through the shell. The name is relative because run
    // changes into the folder where the file lies.
    setenv("VANTLE_SETUP", "settings", 1);
    const int code = run(SAMPLE_PAGE);
    // Comes before the ASSERT, which would leave the test and let the setting reach the tests
    // after it.
    unsetenv("VANTLE_SETUP");
    ASSERT_EQ(code, 0) << errors;
    EXPECT_EQ(output.find("  separator at "), output.npos) << output;
}

// One line that names the file; the other pages go on, and nothing half-written stays.
TEST_F(Analyze, TellsWhatIsWrongWithAFile)
{
    const std::string sample = read(SAMPLE_PAGE);
    // The link points to itself, so opening it never ends at a file. The wide page is complete, as
    // 32768 pixels of one bit take 4096 bytes: only its size is left to object to.
    const struct {
        const char* Name;
        std::function<void(const fs::path&)> Make;
    } cases[] = {
        {"missing.png", [](const fs::path&) {}},
        {"folder.png", [](const fs::path& path) { fs::create_directory(path); }},
        {"loop.png", [](const fs::path& path) { fs::create_symlink(path.filename(), path); }},
        {"empty.png", [](const fs::path& path) { std::ofstream(path).close(); }},
        {"text.png", [](const fs::path& path) { std::ofstream(path) << "no image at all"; }},
        {"cut.png", [&](const fs::path& path) { std::ofstream(path) << sample.substr(0, sample.size() / 2); }},
        {"wide.pbm", [](const fs::path& path) { std::ofstream(path) << "P4\n32768 1\n"
                                                                    << std::string(4096, '\0'); }},
    };
    for (const auto& [name, make] : cases) {
        SCOPED_TRACE(name);
        make(folder / name);
        EXPECT_EQ(run(std::string("--json out ") + name + " page.pbm"), 1);
        EXPECT_EQ(errors.find(name), 0u) << errors;
        EXPECT_EQ(std::count(errors.begin(), errors.end(), '\n'), 1) << errors;
        // All rounds write to the same folder and replace the same page.json, so a second entry
        // would be something that a bad file left behind.
        EXPECT_EQ(countFiles("out"), 1);
        EXPECT_TRUE(fs::exists(folder / "out/page.json"));
    }
}

TEST_F(Analyze, TellsWhatCantBeWritten)
{
    // A folder stands where the file should go. It is also the one entry counted below, so no
    // temporary file may stay beside it.
    fs::create_directories(folder / "out/page.json");
    EXPECT_EQ(run("--json out page.pbm"), 1);
    EXPECT_EQ(errors, "out/page.json: can't be written: Is a directory\n");
    EXPECT_EQ(countFiles("out"), 1);
    EXPECT_EQ(run("--json page.pbm/out page.pbm"), 1);
    EXPECT_EQ(errors, "page.pbm/out: can't be written to: Not a directory\n");
    // Every write to /dev/full fails for lack of space, so this is about the printed text itself.
    EXPECT_EQ(run("page.pbm >/dev/full"), 1);
}

TEST_F(Analyze, NeverWritesOverAPageOrTwice)
{
    fs::create_directory(folder / "other");
    for (const char* copy : {"page.png", "other/page.pbm"})
        fs::copy_file(folder / "page.pbm", folder / copy);
    // In turn: the picture would replace the page it is made from; the same folder is spelled
    // another way; picture and objects both want out/page.png; two pages both want out/page.json.
    for (const char* arguments : {"--picture . page.png", "--picture other/.. page.pbm page.png",
             "--picture out --objects out page.pbm", "--json out page.pbm other/page.pbm"}) {
        SCOPED_TRACE(arguments);
        EXPECT_EQ(run(arguments), 1);
        EXPECT_EQ(std::count(errors.begin(), errors.end(), '\n'), 1) << errors;
        EXPECT_EQ(read(folder / "page.png"), page);
    }
}

TEST_F(Analyze, RefusesWhatItDoesntUnderstand)
{
    for (const char* arguments :
        {"--resolution 3oo page.pbm", "--resolution 71 page.pbm", "--language chinese page.pbm", "--jsn out page.pbm",
            "page.pbm --json", "--option Greedy page.pbm", "--option AnalysisMode=Greedy=true page.pbm",
            "--option SingleLine=yes page.pbm", "--option SingleLine --option ProhibitSingleLineModel page.pbm"}) {
        SCOPED_TRACE(arguments);
        EXPECT_EQ(run(arguments), 1);
        // Nothing is printed even where the page itself is good, so the arguments are refused
        // before any page is reported.
        EXPECT_EQ(output, "");
        EXPECT_EQ(std::count(errors.begin(), errors.end(), '\n'), 1) << errors;
    }
}
