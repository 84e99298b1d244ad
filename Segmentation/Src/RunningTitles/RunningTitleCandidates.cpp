#include "RunningTitles/RunningTitleCandidates.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Platform/Vantle/Sort.h"
#include "RunningTitles/Hypotheses/RunningTitleHypothesesFinder.h"
#include "RunningTitles/RunningTitleConfirmation.h"
#include "RunningTitles/RunningTitlesQualityCalculator.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

Vtl::CPtr<CLineFragments> buildLines(const CDocumentModelContext& context)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    CObstacles obstacles;
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(content, context.GetRect(), isVertical, SK_Visible | SK_White))
            obstacles.Add(&separator.GetSeparator());
    }
    // A drawing would join the line beside it, and make it look like none.
    CWords words = CollectObjectsInside(*content.WordFragments, context.GetRect(), *context.GetRegion());
    std::erase_if(words, [](const CWordFragment* word) {
        return word->TextQuality == CQuality::WorstQuality && word->PunctuationQuality == CQuality::WorstQuality;
    });
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
        ->BuildLines(words, obstacles, {.MaxGap = 2});
}

// Whatever is small must clearly be text.
bool isLikelyText(const CLineFragment& line, bool isHieroglyphic, int resolution)
{
    const CQuality quality = line.GetTextQuality();
    const int length = std::max(line.GetRect().Width(), line.GetRect().Height());
    return quality >= (isHieroglyphic ? 341 : 409) && (length >= PointsToPixels(4, resolution) || quality >= 896);
}

// Gives the hypothesis its title. False: there is no good one.
bool readTitle(const CDocumentModelContext& context, const CRunningTitlesQualityCalculator& calculator,
    CRunningTitleHypothesis& hypothesis)
{
    const CRunningTitleReading reading = calculator.Read(hypothesis);
    CSRect rect = (hypothesis.GetRect() | GetBoundingRect(reading.Lines)) & context.GetRect();
    if (reading.Quality < 512 || rect.IsEmpty())
        return false;

    // Dots and accents that are part of no word.
    const CPageContent& content = *context.PageObjects->GetContent();
    const int margin = PointsToPixels(1, content.GetResolution()) + 1;
    const CSRect surroundings = Inflated(rect, margin, margin) & context.GetRect();
    for (const CRasterComponent* component : CollectObjectsInRect(*content.NonTextComponents, rect)) {
        if (Contains(surroundings, component->GetRect()))
            rect |= component->GetRect();
    }

    const auto title = CRunningTitleDocumentModelObject::Create(context.PageObjects);
    title->SetRect(rect);
    title->SetVertical(hypothesis.IsVertical);
    title->SetInverted(hypothesis.IsInverted);
    title->SetQuality(reading.Quality);
    title->SetLinesQuality(reading.LinesQuality);
    for (const auto& line : reading.Lines)
        title->AddLine(line);
    title->Finish();

    hypothesis.Title = title;
    hypothesis.SetRect(title->GetRect());
    hypothesis.Quality = reading.Quality;
    return true;
}

// What lies beyond a header or footer.
CSRect getBody(const CRunningTitleHypothesis& title, CSRect body)
{
    if (title.IsVertical)
        return body;
    if (IsStartSide(title.Side))
        body.top = std::max(body.top, title.GetRect().bottom);
    else
        body.bottom = std::min(body.bottom, title.GetRect().top);
    return body;
}

// Headers, or footers, stand in one row: those further in lose quality.
void penalizeInnerRows(const CRunningTitleHypotheses& titles, TSide side)
{
    if (titles.empty())
        return;
    Vtl::CArray<int> centers;
    int height = 0;
    for (const auto& title : titles) {
        centers.Add(GetCenterY(title->GetRect()));
        height = std::max(height, title->GetRect().Height());
    }
    const int outermost = side == S_Top ? std::ranges::min(centers) : std::ranges::max(centers);
    for (int i = 0; i < titles.Size(); ++i) {
        titles[i]->Quality =
            titles[i]->Quality * CalculateDescendingQuality(std::abs(centers[i] - outermost), height / 2, 3 * height);
    }
}

}

CRunningTitlesArea CreateRunningTitlesArea(const CDocumentModelContext& context)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const bool isHieroglyphic = context.IsCjkText();
    const auto allLines = buildLines(context);
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const auto& line : *allLines) {
        if (!isLikelyText(*line, isHieroglyphic, content.GetResolution()))
            continue;
        if (context.IsSourceText())
            line->CalculateKernelByLetters(isHieroglyphic, true, line->KernelStart, line->KernelEnd);
        lines->Add(line);
    }

    CSeparatorsBoxesBuilder builder(*context.GetRegion(), content.GetResolution());
    builder.CollectSeparatorsInArea(content, SK_Visible, TAreaFit::Inside);
    return {context, lines, builder.BuildBoxes()};
}

CRunningTitlesBySide FindRunningTitles(const CDocumentModelContext& context, const CRunningTitlesArea& area,
    const CVerticalRunningTitleHypothesesFinder& sideTitlesFinder)
{
    constexpr int maxCount = 5;

    CRunningTitlesBySide titles;
    CHeadersAndFooters ends = FindHeadersAndFooters(area);
    titles[S_Top] = std::move(ends.Headers);
    titles[S_Bottom] = std::move(ends.Footers);
    // Without a recognizer nobody could tell a title along a side from a dirty edge.
    if (context.Recognizer && context.Recognizer->IsAvailable() && !context.Has(AF_RotatedImage)) {
        CSideTitles sides = sideTitlesFinder.FindHypotheses(*area.Lines);
        titles[S_Left] = std::move(sides.Left);
        titles[S_Right] = std::move(sides.Right);
    }

    const CRunningTitlesQualityCalculator calculator(context, area.SeparatorsBoxes);
    const bool areInRows =
        !context.IsCjkText() && context.PageObjects->GetLanguageInfo()->GetLanguageGroup() != Glossaro::LG_Arabic;
    for (const TSide side : AllSides) {
        CRunningTitleHypotheses& group = titles[side];
        Vtl::QuickSort(group, [side](const auto& a, const auto& b) {
            return GetSideCoordinate(a->GetRect(), side) < GetSideCoordinate(b->GetRect(), side);
        });
        std::erase_if(group, [&](const auto& title) {
            const CSRect body = getBody(*title, context.GetRect()); // reading lets the title grow, be it into the body
            if (!readTitle(context, calculator, *title))
                return true;
            title->IsConfirmed = IsRunningTitleConfirmed(context, *title, body);
            return false;
        });
        if (!IsVerticalSide(side) && areInRows)
            penalizeInnerRows(group, side);
        std::erase_if(group, [](const auto& title) { return title->Quality < 512; });
        if (group.Size() > maxCount)
            group.clear();
    }
    return titles;
}

}
