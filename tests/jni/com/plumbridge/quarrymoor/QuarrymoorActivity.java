package com.plumbridge.quarrymoor;

/** Stands in for the activity: writes down what the library calls, and answers as a player's device would. */
public class QuarrymoorActivity {
    private static final StringBuilder calls = new StringBuilder();
    private static int fieldInDialog;

    static void load(String library) { System.load(library); }

    static String takeCalls() {
        String all = calls.toString();
        calls.setLength(0);
        return all;
    }

    private static void note(String name, Object... values) {
        calls.append(name).append(java.util.Arrays.toString(values)).append('\n');
    }

    public static void GetRealAuth() {
        note("GetRealAuth");
        SetAuth("JAVA");
    }
    public static void ShowLoginDialog(int a, int b, int c) { note("ShowLoginDialog", a, b, c); }
    public static void ShowCreateAccountDialog(int a) { note("ShowCreateAccountDialog", a); }
    public static void ShowChangePasswordDialog(int a, int b, int c, String account) {
        note("ShowChangePasswordDialog", a, b, c, account);
    }
    public static void ShowUserCenter() { note("ShowUserCenter"); }
    public static void UpdateToken(String a, String b) { note("UpdateToken", a, b); }
    public static void SetAwardNotifyToken(String a, String b) { note("SetAwardNotifyToken", a, b); }
    public static void LogoutGame(int exit) { note("LogoutGame", exit); }
    public static void PauseGame() { note("PauseGame"); }
    public static void ShowAppBBS(String url) { note("ShowAppBBS", url); }
    public static void ShowFeedback() { note("ShowFeedback"); }
    public static void CheckSdkUpdate() { note("CheckSdkUpdate"); }
    public static void UpdateAppInMarket(String url) { note("UpdateAppInMarket", url); }
    public static void ReportRoleData(int a, int b, String c, String d) { note("ReportRoleData", a, b, c, d); }
    public static void NotifyZone(String a, String b) { note("NotifyZone", a, b); }
    public static void NotifyRunMe(String url, String device, String platform) { note("NotifyRunMe", platform); }
    public static void ShowInput(int field, String text) {
        note("ShowInput", field, text);
        fieldInDialog = field;
    }
    public static void PaymentAuth(String a, String b, int n, String c, String d, String e) {
        note("PaymentAuth", a, b, n, c, d, e);
    }
    public static void PaymentAuthEx(String a, String b, int n, String c, String d, String e, String f, String g) {
        note("PaymentAuthEx", a, b, n, c, d, e, f, g);
    }
    public static void StartPurchase() { note("StartPurchase"); }
    public static void MakePurchase(String a, String b, String c) { note("MakePurchase", a, b, c); }
    public static void ResponePurchase(String text) { note("ResponePurchase", text); }
    public static int IABEnable() { return 7; }
    public static boolean GuideRegisterAsFormalMember() { return true; }
    public static void OpenWirelessSettings() { note("OpenWirelessSettings"); }
    public static void InstallPackage(String file) { note("InstallPackage", file); }
    public static void AuthBack() { throw new IllegalStateException("the activity is gone"); }

    static native void InputOver(int field, String text);
    static native void SetAuth(String auth);
    static native void LoginAuth(int kind, String password, String account, String label);
    static native void LogoutAuth(int delay);
    static native void ReturnGame();
    static native void CreateAccountFast();
    static native void SdkExitGame();
    static native int EnableDataGather();
    static native void CreateAccount(String account, String password);
    static native void ChangeAccountPassword(String account, String password, int bind, int outsideGame);
    static native void PaymentSucceeded(String order, double amount);
    static native void ReportSdkUpdate(int code, String text);
    static native void IABListInventory(String list);
    static native void IABBuyInventory(int succeeded, String product, String receipt);
    static native void OnStickKeyChange(int state, int keyCode);

    /** The player has filled in the login dialog, which has a thread of its own. */
    static void logIn() throws InterruptedException {
        Thread dialog = new Thread(() -> LoginAuth(1, "口令🔑", "林😀", ""));
        dialog.start();
        dialog.join();
    }

    /** The player has typed something into the dialog and closed it. */
    static void type(String text) throws InterruptedException {
        Thread dialog = new Thread(() -> InputOver(fieldInDialog, text));
        dialog.start();
        dialog.join();
    }

    /** Every answer once, from a thread that is not the game's. */
    static void answerFromAnotherThread() throws InterruptedException {
        Thread device = new Thread(() -> {
            InputOver(3, "林😀");
            SetAuth(null);
            LoginAuth(1, "password", "account", "label");
            LogoutAuth(-5);
            ReturnGame();
            CreateAccountFast();
            SdkExitGame();
            note("EnableDataGather", EnableDataGather());
            CreateAccount("account", "password");
            ChangeAccountPassword("account", "password", 1, 0);
            PaymentSucceeded("order", 19.99);
            ReportSdkUpdate(2, "half \ud83d pair");
            IABListInventory(null);
            IABBuyInventory(1, "jade", null);
            OnStickKeyChange(1, 96);
        });
        device.start();
        device.join();
    }
}
