// Every row and every column of the rectangle is text, picture or empty: text if the lines that it runs through are likely
// ones, picture if they are mere rows of strokes. Much text, text in unbroken runs, and much emptiness speak against a
// picture.

#include "Pictures/Quality/TextProfile.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// For each row (or column): how much of it lies in lines, the same times their likeness in percent, and how much in
// drawn components.
class CProfiles {
public:
    explicit CProfiles(CSInterval range) : inLines(range), inLikelyText(range), inDrawings(range) {}

    void AddLine(CSInterval across, int length, int percentage)
    {
        inLines.Add(across, length);
        inLikelyText.Add(across, length * percentage);
    }
    void AddDrawn(CSInterval across, int length) { inDrawings.Add(across, length); }

    struct CCounts {
        int Text = 0, Picture = 0, Empty = 0;
        int TextLength = 0;  // mean over the text rows
        int TextRunRows = 0; // those from the first to the last text row between two picture rows
    };
    // Rows that run through no more than this of lines belong to none.
    CCounts Count(int maxStray, int minPercentage) const
    {
        const Vtl::CArray<int> lines = inLines.Build(), likelyText = inLikelyText.Build(),
                               drawings = inDrawings.Build();
        CCounts counts;
        long long textLength = 0;
        int runStart = -1, runEnd = -1;
        const auto endRun = [&] {
            counts.TextRunRows += runEnd - runStart;
            runStart = runEnd = -1;
        };
        for (int i = 0; i < lines.Size(); ++i) {
            if (lines[i] <= maxStray) {
                counts.Empty += drawings[i] <= maxStray / 4;
            } else if (likelyText[i] >= lines[i] * minPercentage) {
                ++counts.Text;
                textLength += lines[i];
                runEnd = i + 1;
                if (runStart == -1)
                    runStart = i;
            } else {
                ++counts.Picture;
                endRun();
            }
        }
        endRun();
        if (counts.Text > 0)
            counts.TextLength = static_cast<int>(textLength / counts.Text);
        return counts;
    }

private:
    CProfileBuilder inLines, inLikelyText, inDrawings;
};

CQuality rateEmptiness(const CProfiles::CCounts& counts, int length)
{
    return CalculateDescendingQuality(counts.Empty, length / 4, 2 * length);
}

CQuality rateBalance(const CProfiles::CCounts& counts)
{
    return CalculateDescendingQuality(counts.Text, counts.Picture, 4 * counts.Picture);
}

// Three good lines of the usual height are suspicious, five are text, unless they are the smaller part of all.
CQuality rateLines(const CLines& lines, int textHeight, int heightInArea)
{
    constexpr CQuality maxDoubtfulQuality(682);
    const auto areAlike = [](int a, int b) { return 2 * a < 5 * b && 2 * b < 5 * a; };
    if (textHeight == -1 || !areAlike(textHeight, heightInArea))
        return CQuality::BestQuality;
    long long allLinesArea = 0, textArea = 0;
    int textLines = 0;
    for (const CLineFragment* line : lines) {
        const long long area = GetArea(line->GetRect());
        allLinesArea += area;
        if (line->GetTextQuality() > maxDoubtfulQuality && areAlike(heightInArea, line->GetRect().Height())) {
            ++textLines;
            textArea += area;
        }
    }
    return CalculateDescendingQuality(textArea, allLinesArea / 3, 2 * allLinesArea / 3) |
           CalculateDescendingQuality(textLines, 2, 5);
}

}

CQuality RateTextProfile(const CSRect& rect, const CLines& lines, const Vtl::CArray<const CRasterComponent*>& drawn,
    const Corvaine::IPageObjects& page, const CTextProfileParams& params)
{
    const int languageGroup = page.GetLanguageInfo()->GetLanguageGroup();
    const CTextLikeness likeness(languageGroup);
    const int heightInArea = EstimateTextHeight(lines, likeness, page.GetContent()->GetResolution());
    const int textHeight = std::max(params.TextHeight != -1 ? params.TextHeight : heightInArea, 0);
    const bool mayHoldText = params.IsImage || params.HasXPictures;
    const int minPercentage =
        Glossaro::IsSpecialLanguageGroup(languageGroup) ? (mayHoldText ? 80 : 60) : (mayHoldText ? 95 : 73);

    CProfiles columns(GetColumns(rect)), rows(GetRows(rect));
    Vtl::CArray<CQualityPerPiece> pieces;
    long long textArea = 0;
    for (const CLineFragment* line : lines) {
        const CSRect& place = line->GetRect();
        if (!Contains(rect, place))
            continue;
        const CQuality quality = likeness.RateLine(*line, params.TextHeight);
        const int percentage = static_cast<int>(Vtl::RoundDiv(100 * quality.Value(), CQuality::BestQuality.Value()));
        if (percentage >= minPercentage)
            textArea += GetArea(place);
        const CWordFragment& word = *line->GetWordFragments()[0];
        const bool isSourcePicture =
            line->GetWordFragments().Size() == 1 && word.XInfo != nullptr && word.TextQuality == CQuality::WorstQuality;
        if (!isSourcePicture)
            pieces.Add({quality, static_cast<int>(GetArea(place))});
        columns.AddLine(GetColumns(place), place.Height(), percentage);
        rows.AddLine(GetRows(place), place.Width(), percentage);
    }
    for (const CRasterComponent* component : drawn) {
        const CSRect place = component->GetRect() & rect;
        columns.AddDrawn(GetColumns(place), place.Height());
        rows.AddDrawn(GetRows(place), place.Width());
    }

    const long long area = std::min(2048LL * textHeight * textHeight, GetArea(rect));
    CQuality quality = CalculateDescendingQuality(textArea, area / 8, area / 4);
    if (!mayHoldText && !pieces.empty())
        quality = quality * CalculateDescendingQuality(CQuality::CombineQualities(pieces).Value(), 256, 682);

    const auto columnCounts = columns.Count(textHeight / 2, minPercentage);
    const auto rowCounts = rows.Count(textHeight / 4, minPercentage);
    if (!params.HasXPictures || page.GetLanguageInfo()->TextType != Corvaine::TT_Source)
        quality = quality * (rateEmptiness(rowCounts, rect.Height()) * rateEmptiness(columnCounts, rect.Width()));
    quality = quality * (rateBalance(rowCounts) * rateBalance(columnCounts));

    const int coverage = std::min(rect.Height() / 8, 2 * textHeight);
    const CQuality coverageQuality = CalculateDescendingQuality(rowCounts.TextRunRows, coverage, 4 * coverage) *
                                     CalculateDescendingQuality(columnCounts.TextLength, coverage, 4 * coverage);
    quality = quality * (params.HasXPictures ? coverageQuality | CQuality(512) : coverageQuality);
    return quality * rateLines(lines, params.TextHeight, heightInArea);
}

}
