/*
 * Runs a best-first search over ways to divide the page. Prepare puts one blank hypothesis in the
 * queue; each request then pops the best one and either replaces it by its expansions or, once it
 * has a main area, turns it into an instance. The search ends when the queue is empty, a limit is
 * reached or a result is beyond doubt.
 */
#include "BusinessPages/LegalPreprinted/LegalPreprintedDocumentModelGenerator.h"

#include "BusinessPages/LegalPreprinted/LegalPreprintedDocumentModelInstance.h"
#include "Platform/Language/LanguageGroup.h"

namespace Velmora {

// There must be something to read in the region.
void CLegalPreprintedDocumentModelGenerator::Prepare()
{
    const CPageContent& content = *context.PageObjects->GetContent();
    CSRect contentRect;
    const auto add = [&](const auto& objects) { contentRect |= objects->GetMapBody().GetObjectsRect(); };
    add(content.BlackSeparators[0]);
    add(content.BlackSeparators[1]);
    add(content.WordFragments);
    add(content.VertWordFragments);
    add(content.NonTextComponents);
    // Returning here leaves the search null and the queue empty, so the generator has to be marked
    // as exhausted.
    if (context.GetRect().Height() < 2 || (contentRect & context.GetRect()).IsEmpty())
        return SetExhausted();
    search = std::make_unique<const CLegalPageSearch>(context);
    queue.Push(std::make_unique<CLegalPageHypothesis>());
}

Vtl::CPtr<CDocumentModelInstance> CLegalPreprintedDocumentModelGenerator::GenerateNextInstance()
{
    constexpr int maxInstances = 3, maxHypotheses = 1000;
    // The limits are tested before an expansion, not during it, so the last one may carry the
    // count past 1000.
    if (queue.IsEmpty() || instancesCount >= maxInstances || hypothesesCount >= maxHypotheses) {
        SetExhausted();
        return nullptr;
    }
    const Vtl::CPtrOwner<CLegalPageHypothesis> best = queue.Pop();
    // The main area is the mark of a complete hypothesis. Null from this branch means "ask again";
    // the end is told by SetExhausted alone.
    if (!best->Main) {
        CLegalPageSearch::CHypotheses next = search->Expand(*best);
        hypothesesCount += next.Size();
        queue.PushAll(next);
        return nullptr;
    }
    instancesCount++;
    isBeyondDoubt = isSure(*best);
    if (isBeyondDoubt)
        SetExhausted();
    return createInstance(*best);
}

CQuality CLegalPreprintedDocumentModelGenerator::CalculateQualityUpperBound() const
{
    // This holds as a bound only as long as Expand returns nothing better than the hypothesis it
    // was given.
    return queue.IsEmpty() ? CQuality::WorstQuality : queue.Top()->GetQuality();
}

bool CLegalPreprintedDocumentModelGenerator::isSure(const CLegalPageHypothesis& hypothesis) const
{
    constexpr CQuality sureQuality(533), sureQualityOfSpecialText(768);
    const CLineNumbersColumnQualityCalculator calculator(*context.PageObjects, context.Recognizer);
    // The main area's own quality and the line spacing count here but not in the quality that
    // createInstance hands on.
    const CQuality quality = hypothesis.GetQuality() * hypothesis.Main->GetQuality() *
                             calculator.CalculateSpacingQuality(hypothesis.Numbers->Lines);
    const bool isSpecial = Glossaro::IsSpecialLanguageGroup(context.PageObjects->GetLanguageInfo()->GetLanguageGroup());
    return quality > (isSpecial ? sureQualityOfSpecialText : sureQuality);
}

Vtl::CPtr<CDocumentModelInstance> CLegalPreprintedDocumentModelGenerator::createInstance(
    const CLegalPageHypothesis& hypothesis) const
{
    const CLegalPageNumbers& numbers = *hypothesis.Numbers;
    // Numbers and Reading are dereferenced unchecked, so they must be set by the time Main is. The
    // main area goes last because GetWrappedInstance returns the last part.
    return new CLegalPreprintedDocumentModelInstance(*this, hypothesis.GetQuality(),
        CNumberingColumnDocumentModelObject::Create(GetIntersection(*context.GetRegion(), numbers.Rect), numbers.Lines,
            *numbers.Reading, numbers.GetQuality(), context.PageObjects),
        {hypothesis.Header, hypothesis.Footer, hypothesis.Main});
}

}
