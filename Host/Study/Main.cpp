// Study: tells what each decision of the judges does to pages whose layout is known.
//
//     Study OUT_DIR [--judge NAME]... [--most COUNT] PAGE.png...     the truth is PAGE.json beside it
//
// A page is analysed once as usual, and then once for each question of a judge with the opposite answer: what the page
// would become, and how much better or worse that is. What helps is then ordered together, which gives the score that
// perfect judges would reach; what is still wrong then was never proposed. OUT_DIR/PAGE.jsonl gets a line for the page
// and one for each question; Fit.py adds them up, and makes weights of them.

#include "Host/PageAnalysis.h"
#include "Host/Study/Truth.h"
#include "Host/Study/WatchedJudges.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Module.h"
#include "Platform/Vantle/Registry.h"

#include <fstream>
#include <iostream>
#include <nlohmann/json.hpp>
#include <ranges>
#include <set>

namespace fs = std::filesystem;
using namespace Study;
using nlohmann::json;

namespace {

struct CAsked {
    std::vector<std::string> Judges; // parts of their names will do; empty: all
    int Most = 30;                   // questions of one judge a page, taken evenly
    fs::path Folder;
    std::vector<fs::path> Pages;
};

struct CAnswered {
    CRating Rating;
    std::vector<CFoundRegion> Regions;
};

class CStudiedPage {
public:
    CStudiedPage(const fs::path& path, CWatchedJudges& judges)
        : judges(judges),
          image(Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->LoadImage(path)),
          truth(fs::path(path).replace_extension(".json"), image)
    {
        if (!truth.GetLanguage().empty())
            options.Languages->Languages.push_back(truth.GetLanguage());
        // Their ink belongs to the picture.
        options.Parameters = {"ProhibitChartTextDetection", "ProhibitHiddenTextDetection"};
    }

    // With the orders that the judges have now.
    CAnswered Analyze() const
    {
        // Nothing may be left of the last time: engines keep what they found with the objects of the page.
        const auto objects = Host::FindObjects(image, options);
        const auto segmentation = Vtl::CreateObject<Velmora::ISegmentation>(u"Velmora.Segmentation");
        Host::CReaderLoader reader(*options.Languages, std::cerr);
        judges.Questions.clear();
        const auto layout = Host::FindLayout(*segmentation, objects, options, reader);
        const auto regions = GetRegions(*layout);
        return {truth.Rate(regions, objects->GetSkewAngle().ToDouble()), regions};
    }

private:
    CWatchedJudges& judges;
    const Vtl::CPtr<Image::IImage> image;
    const CTruth truth;
    Host::COptions options;
};

json toJson(const CRating& rating)
{
    json result = {
        {"worth", rating.GetWorth()}, {"tables", {rating.RightTables, rating.FoundTables, rating.TrueTables}}};
    for (int type = 0; type < RT_Count; ++type) {
        if (rating.Right[type] >= 0)
            result[TypeNames[type]] = rating.Right[type];
    }
    if (rating.Cells >= 0)
        result["cells"] = rating.Cells;
    return result;
}

// What stands on the page now and didn't before, as "table 10,20-300,400".
json getNewRegions(const std::vector<CFoundRegion>& before, const std::vector<CFoundRegion>& after)
{
    const auto describe = [](const CFoundRegion& region) {
        const Vtl::CRect bounds = GetBounds(region);
        return std::string(TypeNames[region.Type]) + " " + std::to_string(bounds.left) + "," +
               std::to_string(bounds.top) + "-" + std::to_string(bounds.right) + "," + std::to_string(bounds.bottom);
    };
    std::set<std::string> old;
    for (const CFoundRegion& region : before)
        old.insert(describe(region));
    json result = json::array();
    for (const CFoundRegion& region : after) {
        if (!old.contains(describe(region)))
            result.push_back(describe(region));
    }
    return result;
}

// The answers that could decide otherwise.
std::vector<double> getOtherAnswers(const CQuestion& question)
{
    constexpr double wins = -1e9, alike = 102; // a tenth
    if (question.IsRank)
        return {wins};
    std::vector<double> answers;
    for (const double answer : {0., 1024.}) {
        const bool isOpposite =
            !question.IsPair || std::abs(question.Answer - 512) < 3 || (answer > 512) != (question.Answer > 512);
        if (isOpposite && std::abs(answer - question.Answer) > alike)
            answers.push_back(answer);
    }
    return answers;
}

// What is to be asked otherwise: the questions of the judges that are meant, at most so many of each.
class CChoice {
public:
    CChoice(const CAsked& asked, const CWatchedJudges& judges) : asked(asked)
    {
        for (const auto& [key, question] : judges.Questions)
            ++counts[question.Judge];
    }

    int GetCount(const std::string& judge) const { return counts.at(judge); }
    // To be called for one question after the other.
    bool Takes(const std::string& judge)
    {
        const auto isMeant = [&](const std::string& name) { return judge.find(name) != std::string::npos; };
        const long long number = passed[judge]++, count = counts[judge];
        return (asked.Judges.empty() || std::ranges::any_of(asked.Judges, isMeant)) &&
               number * asked.Most / count != (number + 1) * asked.Most / count;
    }

private:
    const CAsked& asked;
    std::map<std::string, int> counts, passed;
};

struct CHelp {
    CWatchedJudges::TKey Key;
    double Answer, Gain;
};

// Each helps by itself: together they may not.
CRating combine(std::vector<CHelp> helps, const CRating& usual, const CStudiedPage& page, CWatchedJudges& judges)
{
    constexpr int maxOrders = 12;
    std::ranges::sort(helps, std::greater(), &CHelp::Gain);
    CRating best = usual;
    std::map<CWatchedJudges::TKey, double> orders;
    for (const CHelp& help : helps | std::views::take(maxOrders)) {
        judges.Orders = orders;
        judges.Orders[help.Key] = help.Answer;
        const CRating rating = page.Analyze().Rating;
        if (rating.GetWorth() > best.GetWorth()) {
            best = rating;
            orders = judges.Orders;
        }
    }
    return best;
}

void studyPage(const fs::path& path, const CAsked& asked, CWatchedJudges& judges)
{
    const CStudiedPage page(path, judges);
    judges.Orders.clear();
    const CAnswered usual = page.Analyze();
    CChoice choice(asked, judges);

    std::vector<CHelp> helps;
    std::ostringstream lines;
    for (const auto& [key, question] : std::exchange(judges.Questions, {})) {
        if (!choice.Takes(question.Judge))
            continue;
        json line = {{"judge", question.Judge}, {"answer", question.Answer}, {"order", question.Order},
            {"asked", question.Count}, {"of", choice.GetCount(question.Judge)}, {"alternatives", json::array()}};
        for (int i = 0; i < std::ssize(question.Values); ++i)
            line["features"][Vtl::ToUtf8(question.Features.GetName(i))] = question.Values[i];
        for (const double answer : getOtherAnswers(question)) {
            judges.Orders = {{key, answer}};
            const CAnswered other = page.Analyze();
            const double gain = other.Rating.GetWorth() - usual.Rating.GetWorth();
            line["alternatives"].push_back({{"answer", answer}, {"gain", gain}, {"rating", toJson(other.Rating)},
                {"instead", getNewRegions(usual.Regions, other.Regions)}});
            if (gain > 0)
                helps.push_back({key, answer, gain});
        }
        lines << line << "\n";
    }

    const CRating best = combine(helps, usual.Rating, page, judges);
    std::ofstream file(asked.Folder / path.stem().concat(".jsonl"));
    file << json{{"page", path.string()}, {"usual", toJson(usual.Rating)}, {"best", toJson(best)}} << "\n"
         << lines.str();
    if (!file.flush())
        throw Host::CComplaint(asked.Folder.string() + ": can't be written to");
}

CAsked parse(const std::vector<std::string>& arguments)
{
    CAsked asked;
    for (size_t i = 0; i < arguments.size(); ++i) {
        if (arguments[i] == "--judge" && i + 1 < arguments.size())
            asked.Judges.push_back(arguments[++i]);
        else if (arguments[i] == "--most" && i + 1 < arguments.size())
            asked.Most = std::stoi(arguments[++i]);
        else if (asked.Folder.empty())
            asked.Folder = arguments[i];
        else
            asked.Pages.push_back(arguments[i]);
    }
    if (asked.Pages.empty())
        throw Host::CComplaint("Study OUT_DIR [--judge NAME]... [--most COUNT] PAGE.png...");
    return asked;
}

}

int main(int count, char** arguments)
{
    return Host::RunProgram([&] {
        const CAsked asked = parse({arguments + 1, arguments + count});
        fs::create_directories(asked.Folder);
        Vtl::LoadModule("libSegmentation.so");
        CWatchedJudges judges;
        judges.Watch();
        for (const fs::path& page : asked.Pages)
            studyPage(page, asked, judges);
        return 0;
    });
}
