#include "Platform/Classification/Src/DefaultModels.h"

#include "Platform/Classification/Src/ImageModels.h"
#include "Platform/Classification/Src/RuleModels.h"

// The models that the analysis asks for: one row each in the tables at the end, and above them the rules.

namespace Velmora {

namespace {

// The ink of text lies in words.
double pictureNotText(const CRuleInput& f)
{
    return Fall(f("TextInk"), 0.3, 0.7);
}

// Neither text, nor nearly blank, nor solid black as the border of a scan, nor tiny.
double pictureWithContent(const CRuleInput& f)
{
    return Fall(f("TextInk"), 0.3, 0.7) * Rise(f("Ink"), 0.002, 0.01) * Fall(f("Ink"), 0.9, 0.98) *
           Rise(f("ShorterSide"), 6, 18);
}

// Handwriting is joined up, and its strokes are thin for its size.
double handwritingNotPrint(const CRuleInput& f)
{
    return Rise(f("LargestPart"), 0.25, 0.5) * Fall(f("StrokeToSide"), 0.05, 0.11);
}

// Pictures have more ink or, as halftones, countless parts.
double handwritingNotPicture(const CRuleInput& f)
{
    return Fall(f("Ink"), 0.2, 0.4) * Rise(f("StrokeToSide"), 0.008, 0.016) * Fall(f("PartsCount"), 30, 90);
}

// Family and name, the features' group (none: those of CFeaturesCalculator), targets, rule.
const CRuleModelInfo ruleModels[] = {
    {u"Pictures", u"Pictures.PictureVsText", u"", {Vtl::UnicodeStr(PO_Picture)}, pictureNotText},
    {u"Pictures", u"Pictures.PictureDescriptive", u"", {Vtl::UnicodeStr(PO_Picture)}, pictureWithContent},
    {u"Handwrite", u"HandwritingVsText", u"", {Vtl::UnicodeStr(PO_Signature)}, handwritingNotPrint},
    {u"Handwrite", u"HandwritingVsPicture", u"", {Vtl::UnicodeStr(PO_Signature)}, handwritingNotPicture},
};

const struct {
    const char16_t* Family;
    const char16_t* Name;
    Vtl::CPtr<const IModel> (*Create)();
} imageModels[] = {
    {u"TextColumnAnalysis", u"TextColumnAnalysis.ChartArc", CreateChartClassifier},
    {u"LocateBusinessObjects", u"Locator", CreateBusinessObjectsLocator},
};

}

Vtl::CPtr<const IModel> CreateDefaultModel(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name)
{
    for (const auto& model : ruleModels) {
        if (family == model.Family && name == model.Name)
            return CreateRuleModel(model);
    }
    for (const auto& model : imageModels) {
        if (family == model.Family && name == model.Name)
            return model.Create();
    }
    return nullptr;
}

}
