import android.content.Intent;
import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

/** Shows the app. Links start this activity directly. */
public class AppActivity extends BridgeActivity {
    @Override
    protected void onCreate(Bundle savedState) {
        // Set if Android had stopped the app in the background and now restores it.
        boolean isRestored = savedState != null;
        Intent withoutLink = new Intent(this, AppActivity.class);

        // The link that once opened the app must not be followed again.
        if (isRestored) setIntent(withoutLink);
        super.onCreate(savedState);
        // Closes what is still open above the app: after a payment, an invisible activity that blocks the keyboard.
        if (isRestored) startActivity(withoutLink);
    }
}
