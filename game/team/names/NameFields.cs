using Orvane.Audio;
using Orvane.Badwords;

namespace FumbleStar;

/// <summary>
/// Two input fields for a name of two words, and a button that inserts a random one. Bad words are refused:
/// <code>
/// names = NameFields.AddTo&lt;TeamNameGenerator&gt;(Page, "first-name", "second-name", "random-name");
/// names.Changed.Add(() => Page.Button("save").Interactable = names.AreValid);
/// </code>
/// </summary>
public sealed class NameFields : InterfaceComponent
{
    private const int LongestName = 14; // most letters in each word

    private RandomNameGenerator generator = null!;
    private InputField[] fields = [];
    private readonly bool[] isValid = [true, true];

    /// <summary>Raised after each typed letter, and when a random name was inserted.</summary>
    public Listeners Changed { get; } = new();

    public InputField Field => fields[0];
    public string First => fields[0].Text.Trim();
    public string Second => fields[1].Text.Trim();

    /// <summary>True if both words are filled in and pass the bad word filter.</summary>
    public bool AreValid => isValid[0] && isValid[1] && First != "" && Second != "";

    public static NameFields AddTo<T>(DrawnPart page, string first, string second, string randomButton)
        where T : RandomNameGenerator, new() =>
        page.Object.AddComponent<NameFields>(names =>
        {
            names.generator = page.Object.AddComponent<T>();
            names.generator.firstNameInputField = page.Field(first);
            names.generator.secondNameInputField = page.Field(second);
            names.fields = [names.generator.firstNameInputField, names.generator.secondNameInputField];
            for (var i = 0; i < 2; i++)
            {
                var place = i;
                (names.fields[i].Content, names.fields[i].Limit) = (TextContent.Name, LongestName);
                names.fields[i].Changed.Add(_ => names.Check(place));
                names.fields[i].Refused.Add(() =>
                {
                    names.Shake(place);
                    names.fields[place].Object.GetOrAddComponent<TooltipController>().ShowTooltip("LATIN LETTERS ONLY");
                });
            }
            page.Button(randomButton).Clicked.Add(names.InsertRandomName);
        });

    public void Show(string first, string second) => (fields[0].Text, fields[1].Text) = (first, second);

    private void InsertRandomName()
    {
        AudioManager.instance?.PlayFromCollection("dice");
        generator.InsertNewRandomName();
    }

    private void Check(int place)
    {
        var text = fields[place].Text;
        var wasValid = isValid[place];
        isValid[place] = BadwordFilter.Instance.FilterText(text) == text;
        if (wasValid && !isValid[place]) Shake(place);
        Changed.Invoke();
    }

    private void Shake(int place)
    {
        fields[place].Object.GetOrAddAnimator("card").SetTrigger("Shake");
        AudioManager.instance?.PlayFromCollection("typedWrong");
    }
}
