/*
 * Turns the command line into COptions, and later the parameters in it into settings of the
 * analysis. ParseOptions goes through the arguments once and throws a CComplaint at the first that
 * makes no sense; RunProgram, around the whole program, turns that into a message and exit code 1.
 * The texts of --option are checked while parsing but take effect only in SetParameters, when
 * there are objects to set them on. Both steps use parseParameter, and so the same table that
 * GetHelp lists.
 */
#include "Host/Options.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/Languages.h"

#include <charconv>
#include <iostream>
#include <variant>

namespace Host {

namespace {

using namespace Velmora;

// Ends with a colon because GetHelp appends the table of parameters. A new parameter needs no
// words here, a new option does.
const char usage[] =
    "analyze [--json DIR] [--picture DIR] [--objects DIR] [--language NAME] [--resolution DPI]\n"
    "        [--option NAME[=VALUE]] [--] PAGE...\n"
    "\n"
    "Finds the layout of page images (PNG, TIFF, JPEG, PNM, BMP) and prints it as a tree.\n"
    "Without a page it takes the sample that comes with it, and says where its picture lies.\n"
    "  --json DIR        also writes the layout to DIR/PAGE.json\n"
    "  --picture DIR     draws it on the page, to DIR/PAGE.png\n"
    "  --objects DIR     draws what the analysis works with: words, rules, white gaps ..., to DIR/PAGE.png\n"
    "  --language NAME   what the pages are written in: en, zh-Hant, ar ...; once for each language.\n"
    "                    Chinese, Japanese, Korean, Arabic, Thai and Burmese are read by rules of their own.\n"
    "  --resolution DPI  for images that carry none or a wrong one\n"
    "  --option NAME     switches a parameter of the analysis on, or off with NAME=false; once for each\n"
    "\n"
    "Parameters, off unless named; only ProhibitTwoPagesModel is on:\n";

// What --option knows: a switch, or one value of a mode.
struct CParameter {
    // For a mode this includes the value, as in AnalysisMode=Greedy, so each value has an entry of
    // its own.
    std::string_view Name;
    // The type held here picks the overload of CParameterSetter, and with it whether the page or
    // the table is set.
    std::variant<TPageOption, TTableOption, TAnalysisMode, TMixedDirectionTextMode> Value;
    const char* Meaning;
};
// The search takes the first entry that fits, so names have to differ. The help lists them in this
// order.
constexpr CParameter parameters[] = {
    {"ProhibitTwoPagesModel", TPageOption::ProhibitTwoPagesModel, "no image shows two pages side by side"},
    {"ProhibitShadowModel", TPageOption::ProhibitShadowModel, "dark borders aren't looked for"},
    {"CanUseLocatingClassifier", TPageOption::CanUseLocatingClassifier, "looks for seals and signatures"},
    {"ProhibitTableDetection", TPageOption::ProhibitTableDetection, "no tables"},
    {"AggressiveTableDetection", TPageOption::AggressiveTableDetection, "tables even where they are doubtful"},
    {"ProhibitPictureDetection", TPageOption::ProhibitPictureDetection, "no pictures, no charts"},
    {"ProhibitChartTextDetection", TPageOption::ProhibitChartTextDetection, "no texts within charts"},
    {"ProhibitHiddenTextDetection", TPageOption::ProhibitHiddenTextDetection, "no texts within pictures"},
    {"ProhibitSeparatorDetection", TPageOption::ProhibitSeparatorDetection, "no separators"},
    {"ProhibitSolidLayerDetection", TPageOption::ProhibitSolidLayerDetection, "no tinted areas below other blocks"},
    {"ShouldReturnEmptyLayout", TPageOption::ShouldReturnEmptyLayout, "only separators and tinted areas"},
    {"ShouldFilterHandwrittenMarks", TPageOption::ShouldFilterHandwrittenMarks, "leaves handwritten marks out"},
    {"ExtractUncoveredXTextAfterAnalysis", TPageOption::ExtractUncoveredXTextAfterAnalysis,
        "adds what a text layer has beside the blocks"},
    {"AnalysisMode=Greedy", AM_Greedy, "the first good page model wins"},
    {"AnalysisMode=TextExtraction", AM_TextExtraction, "only finds text, and doesn't cut the page into columns"},
    {"AnalysisMode=Exhaustive", AM_Exhaustive, "tries more, takes longer"},
    {"MixedDirectionTextMode=CJKUniform", MDTM_CJKUniform, "Chinese in rows or in columns, never both on a page"},
    {"MixedDirectionTextMode=CJKHorizontal", MDTM_CJKHorizontal, "Chinese in rows only"},
    {"MixedDirectionTextMode=EuropeanBroadcastVerticalTexts", MDTM_EuropeanBroadcastVerticalTexts,
        "text in columns in all languages"},
    {"SingleLine", TTableOption::SingleLine, "tables: every line of text is a row"},
    {"SplitOnlyBySeparators", TTableOption::SplitOnlyBySeparators, "tables: only rules divide them"},
    {"DetectCellsInversion", TTableOption::DetectCellsInversion, "tables: tells light text from dark"},
    {"DetectCellsOrientation", TTableOption::DetectCellsOrientation, "tables: tells how text is turned"},
    {"ProhibitFilledLinesModel", TTableOption::ProhibitFilledLinesModel, "tables: none whose rows have several lines"},
    {"ProhibitSingleLineModel", TTableOption::ProhibitSingleLineModel, "tables: none whose rows have one line each"},
    {"ProhibitDigitBodyModel", TTableOption::ProhibitDigitBodyModel, "tables: none of numbers below a header"},
};

// Visits the Value of a parameter. A type added to the variant needs an overload here, or the
// visit doesn't compile. The modes pass over IsOn, which is true for them anyway: parseParameter
// finds no mode with =false.
struct CParameterSetter {
    IPageAnalysisParams& Page;
    ITableAnalysisParams& Table;
    bool IsOn;

    void operator()(TPageOption option) const { Page.Set(option, IsOn); }
    void operator()(TTableOption option) const { Table.Set(option, IsOn); }
    void operator()(TAnalysisMode mode) const { Page.SetAnalysisMode(mode); }
    void operator()(TMixedDirectionTextMode mode) const { Page.SetMixedDirectionTextMode(mode); }
};

// The parameter, and whether it is switched on.
std::pair<const CParameter*, bool> parseParameter(std::string_view text)
{
    // For an unknown name this is the end of the table, not null. The table is static, so the
    // pointer may outlive the call.
    const auto find = [](std::string_view name) { return std::ranges::find(parameters, name, &CParameter::Name); };
    const CParameter* parameter = find(text);
    // Without a '=' the name is the whole text and the rest is empty. "SingleLine=false" splits
    // into "SingleLine" and "=false", is looked up by name and switched off. "AnalysisMode=Greedy"
    // leaves "=Greedy", which is no switch, so the entry found by the whole text holds.
    const std::string_view name = text.substr(0, text.find('='));
    const bool isOff = text.substr(name.size()) == "=false";
    if (isOff || text.substr(name.size()) == "=true")
        parameter = find(name);
    if (parameter == std::end(parameters))
        throw CComplaint(std::string(text) + ": no such parameter, or not with this value; --help lists them");
    return {parameter, !isOff};
}

// The whole text has to be the number: "300dpi" stops the conversion before the end, and a number
// too large for an int sets the error. Both limits are allowed. As 0 is refused, it can go on
// meaning that no resolution was given.
int parseResolution(const std::string& text)
{
    int resolution = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), resolution);
    if (error != std::errc() || end != text.data() + text.size() || resolution < 72 || resolution > 9600)
        throw CComplaint(text + ": no resolution from 72 to 9600 dots per inch");
    return resolution;
}

// Only a check: the name is passed on as written, and the group found isn't kept.
std::string parseLanguage(const std::string& name)
{
    if (Glossaro::GetLanguageGroup(name.c_str()) == Glossaro::LG_Unknown)
        throw CComplaint(name + ": no language; they are named as in en, zh-Hant, ar");
    return name;
}

}

// Vtl exceptions are thrown as pointers, which a handler for std::exception doesn't catch, so they
// need their own. What is neither passes through.
int RunProgram(const std::function<int()>& body)
try {
    return body();
} catch (const std::exception& exception) {
    std::cerr << exception.what() << "\n";
    return 1;
} catch (Vtl::CException* exception) {
    Vtl::ProcessException(exception);
    return 1;
}

// Options and pages may be mixed. Of a repeated folder or resolution the last holds, while
// languages, parameters and pages add up. --help doesn't end the parsing, so a bad argument after
// it still throws.
COptions ParseOptions(const std::vector<std::string>& arguments)
{
    COptions options;
    bool areOptionsOver = false;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& argument = arguments[i];
        // Moves i on, so that the loop doesn't take the value for an argument of its own. The
        // reference was bound before that and still names the option. A value is taken as it is,
        // even with a dash in front.
        const auto next = [&] {
            if (i + 1 == arguments.size())
                throw CComplaint(argument + " needs a value");
            return arguments[++i];
        };
        // After "--" everything is a page, which is how a file named -1.png can be given.
        if (areOptionsOver || !argument.starts_with('-'))
            options.Pages.push_back(argument);
        else if (argument == "--")
            areOptionsOver = true;
        else if (argument == "--json")
            options.Json = next();
        else if (argument == "--picture")
            options.Picture = next();
        else if (argument == "--objects")
            options.Objects = next();
        else if (argument == "--language")
            options.Languages->Languages.push_back(parseLanguage(next()));
        else if (argument == "--resolution")
            options.Resolution = parseResolution(next());
        else if (argument == "--option")
            parseParameter(options.Parameters.emplace_back(next()));
        else if (argument == "--help")
            options.IsHelpWanted = true;
        else
            throw CComplaint(argument + ": no such option; --help lists them");
    }
    return options;
}

std::string GetHelp()
{
    // Names of up to 36 characters have their meanings aligned: one of 21 gets 17 spaces. A longer
    // one, such as the mode of 53, gets two spaces and pushes its meaning to the right.
    constexpr size_t column = 38;
    std::string help = usage;
    for (const CParameter& parameter : parameters) {
        help.append("  ").append(parameter.Name);
        help.append(std::max(column, parameter.Name.size() + 2) - parameter.Name.size(), ' ');
        help.append(parameter.Meaning).append("\n");
    }
    return help;
}

void SetParameters(const COptions& options, IPageAnalysisParams& page, ITableAnalysisParams& table)
{
    for (const std::string& text : options.Parameters) {
        // The text was checked by ParseOptions; here it's parsed again for its entry and its
        // switch.
        const auto [parameter, isOn] = parseParameter(text);
        std::visit(CParameterSetter{page, table, isOn}, parameter->Value);
    }
    // Looks at the outcome, not at the texts: SingleLine that a later SingleLine=false takes back
    // doesn't clash.
    if (table.Has(TTableOption::SingleLine) && table.Has(TTableOption::ProhibitSingleLineModel))
        throw CComplaint("SingleLine and ProhibitSingleLineModel can't go together");
}

}
